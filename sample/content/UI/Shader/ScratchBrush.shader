// A soft round stamp, added to what the scratch mask's one channel holds.
queue 3000
texture _MainTex white
float _BrushAlpha 1
float _SrcBlend 1
float _DstBlend 1
float _ZTest 8
float _ZWrite 0
float _Cull 0

pass Forward
vertex
out vec2 uv;
void main() {
    uv = vertexUv;
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
out vec4 color;
void main() {
    float disc = 1.0 - smoothstep(0.2, 0.5, length(uv - 0.5));
    color = vec4(texture(_MainTex, uv).a * disc * _BrushAlpha);
}
