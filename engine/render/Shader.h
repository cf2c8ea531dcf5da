#pragma once

#include <unordered_map>

#include "engine/asset/Asset.h"
#include "engine/render/ShaderSource.h"

namespace halcyon {

class Texture;

/// How materials draw. See ShaderSource.h for the file. Each set of keywords becomes a program of its own
/// when it is first drawn.
class Shader : public Asset {
    HALCYON_CLASS(Shader, Asset)
public:
    Shader() = default;
    explicit Shader(std::string_view source) { Load(source); }

    /// Throws an Error that names the line.
    void Load(std::string_view source);

    /// A BuiltInShader, or else of the content: "Vk/PostEffectBlur" is "Shader/Vk/PostEffectBlur.shader".
    /// Nothing for an unknown name.
    static Ptr<Shader> Find(std::string_view name);

    /// What all materials read that have no texture of their own for the property.
    static Ptr<Texture> GetGlobalTexture(int id);
    static void SetGlobalTexture(int id, Ptr<Texture> texture);

    const ShaderSource& GetSource() const { return m_Source; }
    const ShaderProperty* FindProperty(int id) const;

    /// GpuProgram::None when it does not compile; the reason is logged once.
    GpuProgram Prepare(GpuDevice& device, std::size_t pass, std::uint32_t keywords);

private:
    void FreeResources() override { m_Programs.clear(); }

    struct Compiled {
        GpuOwned<GpuProgram> program;
        int device = 0;  // it was tried on; a failure is not tried again
    };

    ShaderSource m_Source;
    std::unordered_map<std::uint64_t, Compiled> m_Programs;  // by pass and keywords
};

}  // namespace halcyon
