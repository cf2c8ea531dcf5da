#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace halcyon {

class Shader;

/// For developers: tells which keywords the material of the mesh beside it has.
class ShaderKeywordCollect final : public Component {
    HALCYON_CLASS(ShaderKeywordCollect, Component)
public:
    void PrintShaderKeyWord();  ///< as an error, so that every build shows it
    std::string GetShaderVariantCount(const Shader* shader) const;  ///< of the programs that it can become
};

}  // namespace halcyon
