// Blurs along one axis at a time. Nine taps, _BlurSize * _BlurRadius texels to either side; _BlurSmooth evens out
// their weights.
texture _MainTex black
float _BlurSize 1
float _BlurRadius 1
float _BlurSmooth 0

pass Horizontal
fullscreen
in vec2 uv;
out vec4 color;
void main() {
    float reach = _BlurSize * _BlurRadius / float(textureSize(_MainTex, 0).x), total = 0.0;
    color = vec4(0.0);
    for (float at = -1.0; at <= 1.0; at += 0.25) {
        float weight = mix(exp(-2.0 * at * at), 1.0, _BlurSmooth);
        color += weight * texture(_MainTex, uv + vec2(at * reach, 0.0));
        total += weight;
    }
    color /= total;
}

pass Vertical
fullscreen
in vec2 uv;
out vec4 color;
void main() {
    float reach = _BlurSize * _BlurRadius / float(textureSize(_MainTex, 0).y), total = 0.0;
    color = vec4(0.0);
    for (float at = -1.0; at <= 1.0; at += 0.25) {
        float weight = mix(exp(-2.0 * at * at), 1.0, _BlurSmooth);
        color += weight * texture(_MainTex, uv + vec2(0.0, at * reach));
        total += weight;
    }
    color /= total;
}

pass Opaque
fullscreen
in vec2 uv;
out vec4 color;
void main() { color = vec4(texture(_MainTex, uv).rgb, 1.0); }
