// Every piece of the home's ground, so that all of it is one draw. The colour says which: red is the piece's number,
// green is grass (0), path (1) or water (2). A side that joins its neighbour runs on; any other has a rounded edge.
queue 3000
texture _MainTex gray
float _ZTest 8
float _ZWrite 0
float _Cull 0

pass Forward
vertex
out vec2 uv;
out vec2 place;
flat out ivec2 piece;
void main() {
    uv = vertexUv;
    place = ToWorld(vertexPosition).xz;
    piece = ivec2(vertexColor.rg * 255.0 + 0.5);
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec2 place;
flat in ivec2 piece;
out vec4 color;

vec3 Rgb(int hex) { return vec3(hex >> 16, hex >> 8 & 255, hex & 255) / 255.0; }
float Within(float depth, float inside) { return smoothstep(depth - 0.008, depth + 0.008, inside); }

void main() {
    vec2 at = uv;
    vec2 block = floor(place - at + 0.5);
    vec3 detail = textureLod(_MainTex, fract(place / 8.0), 0.0).rgb - Rgb(0x8CC665);
    vec3 ground = mix(Rgb(0xA3D270), Rgb(0x9DCF6D), mod(block.x + block.y, 2.0)) + detail;

    const float kRound = 0.36;
    int joins = min(piece.x, 15);
    vec4 sides = vec4(at.x, 1.0 - at.y, 1.0 - at.x, at.y) + vec4(notEqual(ivec4(joins) & ivec4(1, 2, 4, 8), ivec4(0)));
    float inside = kRound - length(max(kRound - min(sides.xy, sides.zw), 0.0));
    float spot = piece.x > 15 ? length(at - vec2(0.42, 0.56)) : 1.0;  // the variant has a flower, a stone or a leaf

    if (piece.y == 0) {
        ground = mix(mix(Rgb(0xFFD45E), Rgb(0xFFF6E0), Within(0.028, spot)), ground, Within(0.075, spot));
    } else {
        ground = mix(ground, Rgb(0xDDBF8A), Within(-0.01, inside));
        vec3 path = mix(Rgb(0xC9CED6), Rgb(0xEBD3A0) - max(detail.b - 0.1, 0.0) * vec3(0.3, 0.4, 0.45), Within(0.07, spot));
        float ripple = sin(place.x * 2.1 + _Time.x * 0.5) * 0.15 + sin(place.y * 7.0 + sin(place.x * 3.0 + _Time.x)) * 0.87;
        vec3 water = mix(Rgb(0x6CCBD6), Rgb(0xBFF0EA), smoothstep(0.96, 1.0, ripple) * 0.7);
        water = mix(Rgb(0xBFF0EA), mix(Rgb(0x5FB36B), water, Within(0.16, spot)), Within(0.12, inside));
        ground = mix(ground, piece.y == 1 ? path : water, Within(0.055, inside));
    }
    color = vec4(ground, 1.0);
}
