// A picture that repeats: _MainTex_ST is how often along x and y, and then where it begins.
queue 3000
texture _MainTex white
vector _MainTex_ST 1 1 0 0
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
    uv = vertexUv * _MainTex_ST.xy + _MainTex_ST.zw;
    tint = TintedColor();
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec4 tint;
out vec4 color;
void main() { color = textureGrad(_MainTex, fract(uv), dFdx(uv), dFdy(uv)) * tint; }
