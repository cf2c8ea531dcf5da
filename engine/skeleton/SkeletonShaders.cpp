/*
 * Holds the sources of the live and the baked shader of skeletons and makes materials for their
 * textures. Both are put together from one head of properties and one fragment stage, and differ
 * in the vertex stage between, which must hand on uv, tint and flash. The strings have to stand
 * above the shaders, since globals of one file are initialised in the order of their definition.
 */
#include "engine/skeleton/SkeletonShaders.h"

#include <string>

#include "engine/render/BuiltInShader.h"

namespace halcyon {
namespace {

const std::string kHead = R"(
queue 3000
keywords PREMULTIPLIED
texture _MainTex white
texture _BlendTex clear
float _Alpha 1
float _BlendAmount 0
float _SrcBlend 1
float _DstBlend 10
float _ZTest 4
float _ZWrite 0
float _Cull 0
)";

// After the first step colour is premultiplied, so the clamp to color.a keeps a strong flash
// inside the picture's shape, and the fade at the end scales all four channels. The blend texture
// mirrors: place 1.25 reads at 0.75.
const std::string kFragment = R"(
fragment
in vec2 uv;
in vec4 tint;
in vec3 flash;
out vec4 color;
void main() {
    color = texture(_MainTex, uv);
    if (_Alpha < 1.0 && color.a < 0.5) discard;  // it would hide what is behind it from a see-through figure
#ifndef PREMULTIPLIED
    color.rgb *= color.a;
#endif
    if (_BlendAmount > 0.0) {
        vec2 place = mod(uv * vec2(textureSize(_MainTex, 0)) / vec2(textureSize(_BlendTex, 0)), 2.0);
        vec4 over = texture(_BlendTex, 1.0 - abs(1.0 - place));
        color.rgb = mix(color.rgb, over.rgb * color.a, over.a * min(_BlendAmount, 1.0));
    }
    color.rgb = min(color.rgb * tint.rgb + flash * color.a, color.a);
    color *= tint.a * _Alpha;
}
)";

const BuiltInShader kLiveShader(SkeletonShaders::kLive, kHead + R"(
color _Color 1 1 1 1
color _AddColor 0 0 0 0
pass Forward
vertex
out vec2 uv;
out vec4 tint;
out vec3 flash;
void main() {
    uv = vertexUv;
    tint = TintedColor() * _Color;
    flash = _AddColor.rgb * _AddColor.a;
    gl_Position = ClipPosition();
})" + kFragment);

// Frame stays within the model's rows: with 10 frames at rate 30, half a second gives 15, which is
// frame 5 in a loop and 9 without. The colour 16744448 unpacks to 255, 128, 0.
const BuiltInShader kBakedShader(SkeletonShaders::kBaked, kHead + R"(
texture _AnimMap clear
instance _Color 1 1 1 1
instance _AddColor 0 0 0 0
instance _AnimParams 0 1 1 0
instance _PlayParams 0 -1 1 0
pass Forward
vertex
out vec2 uv;
out vec4 tint;
out vec3 flash;
int Frame() {
    int last = max(int(_AnimParams.y), 1) - 1;
    if (_PlayParams.y >= 0.0) return min(int(_PlayParams.y), last);
    int elapsed = int((_Time.x - _PlayParams.x) * _AnimParams.z);
    return _PlayParams.z > 0.5 ? abs(elapsed) % (last + 1) : clamp(elapsed, 0, last);
}
void main() {
    vec4 baked = texelFetch(_AnimMap, ivec2(gl_VertexID, int(_AnimParams.x) + Frame()), 0);
    ivec3 rgb = (ivec3(baked.z) >> ivec3(16, 8, 0)) & 255;
    uv = vertexUv;
    tint = vec4(vec3(rgb) / 255.0, baked.w) * instanceColor * _Color;
    flash = _AddColor.rgb * _AddColor.a;
    gl_Position = _ViewProjection * vec4(ToWorld(vec3(baked.xy, 0.0)), 1.0);
})" + kFragment);

}  // namespace

Ptr<Material> SkeletonShaders::MaterialFor(const Ptr<Texture>& texture, const Ptr<Material>& look) {
    static const int mainTexture = PropertyId("_MainTex");
    Ptr<Material> material = look ? Make<Material>(look.Get()) : Make<Material>(kLiveShader.Get());
    material->SetName(texture->GetName());
    material->SetTexture(mainTexture, texture);
    // Both branches are needed, as a copied look may bring the keyword along.
    if (texture->IsPremultiplied())
        material->EnableKeyword("PREMULTIPLIED");
    else
        material->DisableKeyword("PREMULTIPLIED");
    return material;
}

}  // namespace halcyon
