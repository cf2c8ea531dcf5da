// All of a level's ground in one draw. Its picture is a small, blurred map: red is sand, green is water, blue is shade.
// Cutting each at a level gives lines that are round and sharp at any zoom.
queue 3000
texture _MainTex black
texture _Grass gray
float _ZTest 8
float _ZWrite 0
float _Cull 0

pass Forward
vertex
out vec2 uv;
out vec2 place;
void main() {
    uv = vertexUv;
    place = ToWorld(vertexPosition).xz;
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec2 place;
out vec4 color;

vec3 Rgb(int hex) { return vec3(hex >> 16, hex >> 8 & 255, hex & 255) / 255.0; }
float Above(float level, float value, float softness) { return clamp((value - level) / softness + 0.5, 0.0, 1.0); }
vec2 Wave(vec2 turns) {  // like a sine, and cheaper
    vec2 t = fract(turns) * 2.0 - 1.0;
    return 4.0 * t * (1.0 - abs(t));
}

void main() {
    vec3 map = texture(_MainTex, uv).rgb;
    vec2 broad = Wave(place * vec2(0.07, 0.11) + Wave(place.yx * 0.09 + 0.3) * 0.22);
    vec2 fine = Wave(place * 0.55 + broad.yx * 0.6);
    float fray = fine.x + fine.y;

    float shade = map.b + (broad.x + broad.y) * 0.1 + fray * 0.012;
    vec3 land = mix(Rgb(0xA3D270), Rgb(0x96CB6A), Above(-0.06, shade, 0.004));
    land = mix(land, Rgb(0x8CC665), Above(0.1, shade, 0.004));
    land = mix(land, Rgb(0x7BB85E), Above(0.35, shade, 0.006));
    land = mix(land, Rgb(0x6BAA57), Above(0.55, shade, 0.006));
    land = mix(land, Rgb(0x55995A), Above(0.78, shade, 0.008));
    vec3 detail = textureLod(_Grass, fract(place / 8.0), 0.0).rgb - Rgb(0x8CC665);
    land += detail;

    float sand = max(map.r + fray * 0.035, map.g * 1.9);
    land = mix(land, Rgb(0x7BB85E), Above(0.4, sand, 0.02) * 0.6);
    land = mix(land, Rgb(0xDDBF8A), Above(0.5, sand, 0.02));
    land = mix(land, Rgb(0xEBD3A0) - max(detail.b - 0.1, 0.0) * vec3(0.3, 0.4, 0.45), Above(0.62, sand, 0.02));  // daisies turn to pebbles

    vec2 swell = Wave(vec2(_Time.x * 0.2) + place * vec2(0.13, 0.17));
    float depth = map.g + (swell.x + swell.y) * 0.012;
    land = mix(land, Rgb(0xD2B07A), Above(0.41, map.g, 0.012));
    vec3 water = mix(Rgb(0xF2FCF4), Rgb(0xA2E4E2), Above(0.52, depth, 0.012));
    water = mix(water, Rgb(0x6CCBD6), Above(0.68, depth + fray * 0.012, 0.012));
    water = mix(water, Rgb(0x55B8CE), Above(0.92, depth + fray * 0.012, 0.006));
    vec2 ripple = Wave(place * vec2(0.3, 0.9) + fine.yx * vec2(0.0, 0.05) + broad.yx * 0.5 + _Time.x * vec2(0.04, 0.02));
    water = mix(water, Rgb(0xBFF0EA), Above(1.0, ripple.x * 0.15 + ripple.y * 0.87, 0.02) * Above(0.75, map.g, 0.1) * 0.6);
    color = vec4(mix(land, water, Above(0.47, depth, 0.012)), 1.0);
}
