#include "engine/render/Material.h"

#include <algorithm>
#include <cstring>

#include "engine/object/ClassBuilder.h"
#include "engine/object/FieldTypes.h"

namespace halcyon {

namespace {

constexpr std::string_view StandardShader = R"(
queue 3000
keywords PREMULTIPLIED
texture _MainTex white
color _Color 1 1 1 1
float _SrcBlend 5
float _DstBlend 10
float _ZTest 8
float _ZWrite 0
float _Cull 0
pass Forward
vertex
out vec2 uv;
out vec4 tint;
void main() {
    uv = vertexUv;
    tint = TintedColor() * _Color;
#ifdef PREMULTIPLIED
    tint.rgb *= tint.a;
#endif
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
in vec4 tint;
out vec4 color;
void main() {
    color = texture(_MainTex, uv) * tint;
    if (color.a == 0.0) discard;  // a stencil mask has the shape of its picture
}
)";

template <class List>
auto Find(List& list, int id) {
    return std::find_if(list.begin(), list.end(), [id](const auto& entry) { return entry.id == id; });
}

}  // namespace

Material::Material(const Material* source) {
    if (!source) return;
    SetName(source->GetName());
    m_Shader = source->m_Shader;
    m_Properties = source->m_Properties;
    m_Keywords = source->m_Keywords;
    m_Queue = source->m_Queue;
    m_IsInstanced = source->m_IsInstanced;
}

Material* Material::Standard() {
    static const Ptr<Material> standard = [] {
        const auto shader = Make<Shader>(StandardShader);
        shader->SetName("Standard");
        const auto material = Make<Material>(shader);
        material->SetName("Standard");
        return material;
    }();
    return standard.Get();
}

Material* Material::StandardFor(const Texture* texture) {
    static const Ptr<Material> premultiplied = [] {
        const auto material = Make<Material>(Standard());
        material->EnableKeyword("PREMULTIPLIED");
        material->SetInt(PropertyId("_SrcBlend"), 1);
        return material;
    }();
    return texture && texture->IsPremultiplied() ? premultiplied.Get() : Standard();
}

void Material::SetShader(Ptr<Shader> shader) {
    m_Shader = std::move(shader);
    m_IsResolved = false;
}

// ---- Values ----

Vector4 Material::GetVector(int id) const {
    if (const auto value = Find(m_Properties.numbers, id); value != m_Properties.numbers.end())
        return value->value;
    const ShaderProperty* property = m_Shader ? m_Shader->FindProperty(id) : nullptr;
    return property ? property->value : Vector4{};
}

void Material::SetVector(int id, Vector4 value) {
    auto place = Find(m_Properties.numbers, id);
    if (place == m_Properties.numbers.end()) place = m_Properties.numbers.insert(place, {id, {}});
    place->value = value;
    m_IsResolved = false;
}

Color Material::GetColor(int id) const {
    const Vector4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Ptr<Texture> Material::GetTexture(int id) const {
    const auto value = Find(m_Properties.pictures, id);
    return value != m_Properties.pictures.end() ? value->texture : nullptr;
}

void Material::SetTexture(int id, Ptr<Texture> texture) {
    auto place = Find(m_Properties.pictures, id);
    if (place == m_Properties.pictures.end()) place = m_Properties.pictures.insert(place, {id, {}});
    place->texture = std::move(texture);
}

int Material::GetRenderQueue() const {
    if (m_Queue >= 0) return m_Queue;
    return m_Shader ? m_Shader->GetSource().queue : 0;
}

// ---- Keywords ----

std::vector<std::string> Material::GetKeywords() const {
    return m_Shader ? m_Shader->GetSource().keywords : std::vector<std::string>();
}

bool Material::IsKeywordEnabled(std::string_view keyword) const {
    return std::find(m_Keywords.begin(), m_Keywords.end(), keyword) != m_Keywords.end();
}

void Material::EnableKeyword(std::string_view keyword) {
    if (!IsKeywordEnabled(keyword)) m_Keywords.emplace_back(keyword);
    m_IsResolved = false;
}

void Material::DisableKeyword(std::string_view keyword) {
    std::erase(m_Keywords, keyword);
    m_IsResolved = false;
}

// ---- For drawing ----

const Material::Resolved& Material::Resolve() const {
    if (m_IsResolved) return m_Resolved;
    const ShaderSource& source = m_Shader->GetSource();
    m_Resolved.state = {};
    m_Resolved.block.assign(std::size_t(source.blockSize), std::byte());
    m_Resolved.keywords = 0;
    for (const ShaderProperty& property : source.properties) {
        if (property.kind == ShaderProperty::Kind::Texture) continue;
        const Vector4 value = GetVector(property.id);
        if (property.state)
            m_Resolved.state.*property.state = std::uint8_t(std::clamp(value.x, 0.0f, 255.0f));
        else
            std::memcpy(&m_Resolved.block[std::size_t(property.offset)], &value,
                        property.kind == ShaderProperty::Kind::Float ? sizeof(float) : sizeof value);
    }
    for (std::size_t i = 0; i < source.keywords.size(); ++i)
        if (IsKeywordEnabled(source.keywords[i])) m_Resolved.keywords |= 1u << i;
    m_IsResolved = true;
    return m_Resolved;
}

void Material::PrepareTextures(GpuDevice& device, Texture* main, DrawCall& call) const {
    static const int mainTexture = PropertyId("_MainTex");
    for (const ShaderProperty& property : m_Shader->GetSource().properties) {
        if (property.kind != ShaderProperty::Kind::Texture) continue;
        Texture* texture = property.id == mainTexture && main ? main : GetTexture(property.id).Get();
        if (!texture) texture = Texture::Plain(property.texel);
        call.textures[std::size_t(property.offset)] = texture->Prepare(device);
    }
}

/// {"_Alpha": 0.5, "_Color": "#FF8000", "_Clip": [0, 0, 1, 1], "_MainTex": "UI/Icon.png"}
template <>
struct FieldIo<MaterialProperties> : PlainFieldIo<MaterialProperties> {
    static void Read(MaterialProperties& properties, const DataNode& data, FieldReader& reader) {
        properties = {};
        data.ForEach([&](std::string_view name, const DataNode& value) {
            const int id = PropertyId(name);
            if (value.GetKind() == DataNode::Kind::Text && !value.ToText().starts_with('#')) {
                FieldIo<Ptr<Texture>>::Read(properties.pictures.emplace_back(id).texture, value, reader);
            } else if (value.GetKind() == DataNode::Kind::Text) {
                const Color color = ReadColor(value);
                properties.numbers.push_back({id, {color.r, color.g, color.b, color.a}});
            } else if (value.GetKind() == DataNode::Kind::List) {
                ReadNumbers(&properties.numbers.emplace_back(id).value.x, 4, value);
            } else {
                properties.numbers.push_back({id, {float(value.ToNumber()), 0, 0, 0}});
            }
        });
    }
};

HALCYON_DESCRIBE(Material) {
    type.Stored("shader", &Material::m_Shader)
        .Stored("properties", &Material::m_Properties)
        .Stored("keywords", &Material::m_Keywords)
        .Stored("renderQueue", &Material::m_Queue)
        .Stored("instanced", &Material::m_IsInstanced)
        .Constructor<Ptr<Shader>>()
        .Constructor<const Material*>()
        .Property("shader", &Material::GetShader, &Material::SetShader)
        .Property("renderQueue", &Material::GetRenderQueue, &Material::SetRenderQueue)
        .Method("PropertyToID", &Material::PropertyToID)
        .Method("HasProperty", &Material::HasProperty)
        .Method("GetFloat", &Material::GetFloat)
        .Method("SetFloat", &Material::SetFloat)
        .Method("GetInt", &Material::GetInt)
        .Method("SetInt", &Material::SetInt)
        .Method("GetColor", &Material::GetColor)
        .Method("SetColor", &Material::SetColor)
        .Method("GetVector", &Material::GetVector)
        .Method("SetVector", &Material::SetVector)
        .Method("GetTexture", &Material::GetTexture)
        .Method("SetTexture", &Material::SetTexture)
        .Method("IsKeywordEnabled", &Material::IsKeywordEnabled)
        .Method("EnableKeyword", &Material::EnableKeyword)
        .Method("DisableKeyword", &Material::DisableKeyword);
}

}  // namespace halcyon
