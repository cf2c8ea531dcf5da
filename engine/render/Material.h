#pragma once

#include <string>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/render/PropertyBlock.h"
#include "engine/render/Shader.h"

namespace halcyon {

/// A shader with values for its properties. Without a shader it keeps its values and draws nothing.
class Material : public Asset {
    HALCYON_CLASS(Material, Asset)
public:
    Material() = default;
    explicit Material(Ptr<Shader> shader) : m_Shader(std::move(shader)) {}
    explicit Material(const Material* source);  ///< a copy
    void CopyFrom(const Material& source);      ///< all but the name

    /// Texture times colour, blended by alpha: what graphics and sprites without a material use.
    static Material* Standard();
    static Material* StandardFor(const Texture* texture);  ///< the variant that fits its texels

    /// Numbers from names; take them once and keep them.
    static int PropertyToID(std::string_view name) { return PropertyId(name); }

    const Ptr<Shader>& GetShader() const { return m_Shader; }
    void SetShader(Ptr<Shader> shader);

    // A property that was never set reads as the shader's default.
    bool HasProperty(int id) const { return m_Shader && m_Shader->FindProperty(id); }
    Vector4 GetVector(int id) const;
    void SetVector(int id, Vector4 value);
    float GetFloat(int id) const { return GetVector(id).x; }
    void SetFloat(int id, float value) { SetVector(id, {value, 0, 0, 0}); }
    int GetInt(int id) const;
    void SetInt(int id, int value) { SetFloat(id, float(value)); }
    Color GetColor(int id) const;
    void SetColor(int id, Color value) { SetVector(id, {value.r, value.g, value.b, value.a}); }
    Ptr<Texture> GetTexture(int id) const;
    void SetTexture(int id, Ptr<Texture> texture);

    /// A higher one draws later; above 2500 things are blended. The shader's unless set; -1 returns to it.
    int GetRenderQueue() const;
    void SetRenderQueue(int queue) { m_Queue = queue; }

    std::vector<std::string> GetKeywords() const;  ///< all that the shader knows
    bool IsKeywordEnabled(std::string_view keyword) const;
    void EnableKeyword(std::string_view keyword);
    void DisableKeyword(std::string_view keyword);

    /// Meshes of one kind are drawn many at a time.
    bool IsInstanced() const { return m_IsInstanced; }
    void SetInstanced(bool isInstanced) { m_IsInstanced = isInstanced; }

    // ---- For drawing ----

    struct Resolved {
        std::uint64_t look = 0;  ///< the same for all materials that differ in instance values at most
        InstanceValues instance{};
        RenderState state;
        std::uint32_t keywords = 0;
        std::vector<std::byte> block;  ///< the shader's uniform block "Material"
    };
    /// The values in the form that draws need. All of these need a shader.
    const Resolved& Resolve() const;
    /// The same with those of a renderer's block laid over them; but for the look, which LookWith tells.
    void Resolve(const MaterialProperties& block, Resolved& resolved) const;
    std::uint64_t LookWith(const MaterialProperties* block, InstanceValues& instance) const;
    /// The textures in the shader's order. `main` takes the place of _MainTex, unless the block has one.
    void PrepareTextures(GpuDevice& device, Texture* main, const MaterialProperties* block,
                         DrawCall& call) const;

private:
    // Every figure of a crowd has a material of its own: what each frame reads lies side by side.
    Ptr<Shader> m_Shader;
    int m_Queue = -1;
    bool m_IsInstanced = false;
    mutable bool m_IsResolved = false;
    mutable Resolved m_Resolved;

    MaterialProperties m_Properties;
    std::vector<std::string> m_Keywords;
};

}  // namespace halcyon
