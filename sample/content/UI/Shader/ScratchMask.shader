// The graphic's colour, but for where the brush has been.
queue 3000
texture _MainTex white
texture _AlphaTex white
float _SrcBlend 5
float _DstBlend 10
float _ZTest 8
float _ZWrite 0
float _Cull 0

pass Forward
vertex
out vec2 uv;
out vec4 tint;
void main() {
    uv = vertexUv;
    tint = TintedColor();
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec4 tint;
out vec4 color;
void main() {
    color = vec4(tint.rgb, tint.a * texture(_MainTex, uv).a * (1.0 - texture(_AlphaTex, uv).a));
}
