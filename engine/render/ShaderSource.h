#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/GpuDevice.h"

namespace halcyon {

/// A number for a property name, the same for the whole run.
int PropertyId(std::string_view name);
const std::string& PropertyName(int id);

struct ShaderProperty {
    enum class Kind : std::uint8_t { Float, Vector, Color, Texture, Instance };

    int id = 0;
    Kind kind = Kind::Float;
    Vector4 value;    ///< the default; a float is its x
    Color32 texel;    ///< the default of a texture: one texel of this colour
    int offset = -1;  ///< in the uniform block; of a texture or instance property: its number
    std::uint8_t RenderState::*state = nullptr;  ///< set by this property instead of a uniform
};

struct ShaderPass {
    std::string tag;
    std::vector<std::pair<std::uint8_t RenderState::*, std::uint8_t>> state;  ///< fixed for this pass
    std::string vertexSource, fragmentSource;
    int vertexLine = 0, fragmentLine = 0;
};

/// A shader file in parts:
///
///     // Sprites and graphics.
///     queue 3000
///     keywords GRAY
///     texture _MainTex white          (or black, gray, clear)
///     color _Color 1 1 1 1            (also: vector, float)
///     instance _Play 0 0 0 0          (a vector, at most four, that only the vertex part sees: meshes whose
///                                     materials differ in nothing else are one draw)
///     float _SrcBlend 5               (a name of RenderState.h: fixed-function state that materials may
///     change)
///
///     pass Forward
///     set _ZTest 8                    (fixed-function state of this pass alone)
///     vertex
///     out vec2 uv;
///     void main() { uv = vertexUv; gl_Position = ClipPosition(); }
///     fragment
///     in vec2 uv;
///     out vec4 color;
///     void main() { color = texture(_MainTex, uv) * _Color; }
///
/// A pass for CommandList::Copy says "fullscreen" in place of its vertex part and "fragment". It gets `uv`.
///
/// The code is GLSL ES 3.00. Properties, the view (see ViewBlock), vertex attributes and one define for each
/// enabled keyword are declared before it.
struct ShaderSource {
    int queue = 2000;
    std::vector<std::string> keywords;
    std::vector<ShaderProperty> properties;
    int blockSize = 0, textureCount = 0, instanceCount = 0;
    std::vector<ShaderPass> passes;

    /// Throws an Error with the number of the line that is wrong.
    static ShaderSource Parse(std::string_view text);

    /// What the device compiles for a pass; bit n of the keywords stands for keyword n.
    static constexpr std::uint32_t kGrouped = 1u << 31;  ///< a keyword for vertices that are kept in groups
    ProgramInfo MakeProgram(const std::string& name, const ShaderPass& pass, std::uint32_t keywords) const;
};

}  // namespace halcyon
