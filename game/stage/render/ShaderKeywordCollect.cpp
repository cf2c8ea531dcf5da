/*
 * Logs the keywords of the shared material beside it, which of them are on, and how many variants
 * its shader can have. PrintShaderKeyWord builds both lists in one loop and takes the number from
 * GetShaderVariantCount, which scripts can also call alone.
 */
#include "game/stage/render/ShaderKeywordCollect.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/MeshRenderer.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void ShaderKeywordCollect::PrintShaderKeyWord() {
    const Ref<MeshRenderer> renderer = GetComponent<MeshRenderer>();
    const Ptr<Material> material = renderer ? renderer->GetSharedMaterial() : nullptr;
    if (!material || !material->GetShader()) throw Error(ToString() + " has no mesh with a shader beside it");

    std::string known, enabled;
    // Counted apart, because the second list numbers only what is on: with the first keyword off
    // and the second on, the latter is 1 above and 0 below.
    int knownCount = 0, enabledCount = 0;
    for (const std::string& keyword : material->GetKeywords()) {
        const bool isEnabled = material->IsKeywordEnabled(keyword);
        known +=
            Format("{0}.{1} type:UserDefined, valid:True isMatValid:{2}\n", knownCount++, keyword, isEnabled);
        if (isEnabled) enabled += Format("{0}.{1},\n", enabledCount++, keyword);
    }
    const Shader& shader = *material->GetShader();
    XLogger::LogError(Format("keyname:\n{0}\n{1}\nshadername:{2}\nshaderCount:{3}\n", known, enabled,
                             shader.GetName(), GetShaderVariantCount(&shader)));
}

std::string ShaderKeywordCollect::GetShaderVariantCount(const Shader* shader) const {
    if (!shader) return "0";
    const ShaderSource& source = shader->GetSource();
    // Each keyword is on or off and so doubles the programs: 2 passes and 3 keywords give 2 << 3 =
    // 16.
    return std::to_string(std::uint64_t(source.passes.size()) << source.keywords.size());
}

HALCYON_DESCRIBE(ShaderKeywordCollect) {
    type.Method("PrintShaderKeyWord", &ShaderKeywordCollect::PrintShaderKeyWord)
        .Method("GetShaderVariantCount", &ShaderKeywordCollect::GetShaderVariantCount);
}

}  // namespace halcyon
