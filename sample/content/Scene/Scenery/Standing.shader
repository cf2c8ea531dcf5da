// What stands on the land, tilted as the figures are. It writes its depth, so that they pass before and behind it.
// Faded, it lets them through a pattern of holes.
queue 3000
texture _MainTex white
color _ColorBlend 1 1 1 1
float _DitherActive 0
float _SrcBlend 5
float _DstBlend 10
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
float Checker(vec2 pixel) { return fract(floor(pixel.x) * 0.5 + floor(pixel.y) * floor(pixel.y) * 0.75); }
void main() {
    vec2 pixel = mod(gl_FragCoord.xy, 4.0);
    float rank = Checker(pixel) + Checker(pixel * 0.5) * 0.25;
    color = texture(_MainTex, uv) * vec4(_ColorBlend.rgb, 1.0);
    if (color.a < 0.15 || rank > mix(1.0, _ColorBlend.a, _DitherActive)) discard;
}
