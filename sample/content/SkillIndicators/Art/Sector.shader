// A sector of a round picture, _Rotation degrees wide, that opens upward.
queue 3000
texture _MainTex white
vector _Color 1 1 1 1
float _Rotation 360
float _SrcBlend 5
float _DstBlend 10
float _ZTest 4
float _ZWrite 0
float _Cull 0

pass Forward
vertex
out vec2 uv;
out vec4 tint;
void main() {
    uv = vertexUv;
    tint = TintedColor() * _Color;
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec4 tint;
out vec4 color;
void main() {
    color = texture(_MainTex, uv) * tint;
    color.a *= step(abs(degrees(atan(uv.x - 0.5, uv.y - 0.5))), _Rotation / 2.0 + 0.01);
}
