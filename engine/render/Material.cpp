/*
 * Keeps the values, pictures and keywords of a material and turns them into what a draw call
 * needs. Setters store a value and mark the resolved form as stale; Resolve rebuilds it on the
 * next demand, following the shader's property list. From the same data comes the look, a hash
 * that leaves the instance values out. A renderer's property block is laid over all this without
 * changing the material: numbers by the second Resolve, textures by PrepareTextures, while
 * LookWith counts both.
 */
#include "engine/render/Material.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Numbers.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/BuiltInShader.h"

namespace halcyon {

namespace {

constexpr std::string_view kStandardShader = R"(
queue 3000
keywords PREMULTIPLIED
texture _MainTex white
color _Color 1 1 1 1
float _SrcBlend 5
float _DstBlend 10
float _ZTest 8
float _ZWrite 0
float _Cull 0
float _Stencil 0
float _StencilComp 8
float _StencilOp 0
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

/// A running hash; whole words at a time, since every item with a block passes through it.
std::uint64_t Mix(std::uint64_t hash, std::uint64_t word) {
    // The product carries low bits upwards and the shift brings high ones down again. The shift
    // binds tighter than ^.
    hash = (hash ^ word) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 29;
}

std::uint64_t MixBytes(std::uint64_t hash, std::span<const std::byte> bytes) {
    for (std::size_t i = 0; i < bytes.size(); i += sizeof hash) {
        std::uint64_t word = 0;
        // The last word may be short: 20 bytes give two full words and one of 4 bytes, filled up
        // with zeros.
        std::memcpy(&word, &bytes[i], std::min(sizeof word, bytes.size() - i));
        hash = Mix(hash, word);
    }
    return hash;
}

template <class T>
std::uint64_t MixValue(std::uint64_t hash, const T& value) {
    return MixBytes(hash, std::as_bytes(std::span(&value, 1)));
}

/// Sums, so that the order in which values were set does not count.
std::uint64_t LookOfPictures(const MaterialProperties& properties) {
    // The id is mixed in with each texture, so two textures that swap their properties change the
    // sum. No pictures give 0.
    std::uint64_t look = 0;
    for (const auto& [id, texture] : properties.pictures)
        look += MixValue(Mix(1, std::uint64_t(id)), texture.Get());
    return look;
}

void Store(const ShaderProperty& property, Vector4 value, Material::Resolved& resolved) {
    using Kind = ShaderProperty::Kind;
    // Textures have no place in the block; PrepareTextures puts them into the call.
    if (property.kind == Kind::Texture) return;
    // Render states are bytes: 2.7 is cut to 2, 300 becomes 255, negative values and NaN become 0.
    // The limits come before the cast, which is undefined for a float out of range. For instance
    // values the offset is an index, for the block a position in bytes; there a Float writes its 4
    // bytes only and spares what is packed behind it.
    if (property.state)
        resolved.state.*property.state = value.x > 0 ? std::uint8_t(std::min(value.x, 255.0f)) : 0;
    else if (property.kind == Kind::Instance)
        resolved.instance[std::size_t(property.offset)] = value;
    else
        std::memcpy(&resolved.block[std::size_t(property.offset)], &value,
                    property.kind == Kind::Float ? sizeof(float) : sizeof value);
}

}  // namespace

Material::Material(const Material* source) {
    if (!source) return;
    SetName(source->GetName());
    CopyFrom(*source);
}

void Material::CopyFrom(const Material& source) {
    m_Shader = source.m_Shader;
    m_Properties = source.m_Properties;
    m_Keywords = source.m_Keywords;
    m_Queue = source.m_Queue;
    m_IsInstanced = source.m_IsInstanced;
    m_IsResolved = false;
}

Material* Material::Standard() {
    // One material for all callers: a value set on it shows wherever it is used.
    static const Ptr<Material> standard = [] {
        const auto shader = Make<Shader>(kStandardShader);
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
        // The two settings belong together: with the keyword the shader multiplies the tint's
        // colour by its alpha, so (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5), and _SrcBlend
        // changes from 5 to 1 to go with it.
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
    // The material's own value comes first, then the shader's default, then zeros. An id that the
    // shader lacks is still found if it was set.
    if (const Vector4* value = m_Properties.FindNumber(id)) return *value;
    const ShaderProperty* property = m_Shader ? m_Shader->FindProperty(id) : nullptr;
    return property ? property->value : Vector4{};
}

int Material::GetInt(int id) const {
    return ClampToInt(GetFloat(id));
}
void Material::SetVector(int id, Vector4 value) {
    m_Properties.Set(id, value);
    m_IsResolved = false;
}

Color Material::GetColor(int id) const {
    const Vector4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Ptr<Texture> Material::GetTexture(int id) const {
    // Null if it was not set here; the other sources are left to PrepareTextures.
    return m_Properties.FindTexture(id);
}

void Material::SetTexture(int id, Ptr<Texture> texture) {
    m_Properties.Set(id, std::move(texture));
    m_IsResolved = false;
}

int Material::GetRenderQueue() const {
    // 0 is a queue like others; a negative number means that none was set.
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
    // A name is kept once, and even if the shader does not know it: it may count after SetShader.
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
    // Zeros in the gaps between values keep equal values at equal hashes.
    m_Resolved.block.assign(std::size_t(source.blockSize), std::byte());
    m_Resolved.keywords = 0;
    m_Resolved.instance = {};
    for (const ShaderProperty& property : source.properties)
        Store(property, GetVector(property.id), m_Resolved);
    // Bits follow the shader's list, not the order of enabling: its third keyword is bit 2, value
    // 4. The mask has room for 32.
    for (std::size_t i = 0; i < source.keywords.size(); ++i)
        if (IsKeywordEnabled(source.keywords[i])) m_Resolved.keywords |= 1u << i;

    // The shader counts by its address, so looks mean nothing beyond this run.
    const std::uint64_t program = Mix(MixValue(0, m_Shader.Get()), m_Resolved.keywords);
    m_Resolved.look =
        Mix(MixBytes(MixValue(program, m_Resolved.state), m_Resolved.block), LookOfPictures(m_Properties));
    // Raised last, so that an exception on the way makes the next call start over.
    m_IsResolved = true;
    return m_Resolved;
}

void Material::Resolve(const MaterialProperties& block, Resolved& resolved) const {
    // The copy comes first, as the block's numbers overwrite parts of it; ids unknown to the
    // shader are passed over.
    resolved = Resolve();
    for (const auto& [id, value] : block.numbers)
        if (const ShaderProperty* property = m_Shader->FindProperty(id)) Store(*property, value, resolved);
}

std::uint64_t Material::LookWith(const MaterialProperties* block, InstanceValues& instance) const {
    const Resolved& own = Resolve();
    instance = own.instance;
    if (!block) return own.look;
    std::uint64_t look = own.look + LookOfPictures(*block);
    for (const auto& [id, value] : block->numbers) {
        const ShaderProperty* property = m_Shader->FindProperty(id);
        // An instance value replaces the material's in `instance` and leaves the look alone, so
        // copies that differ in it can share a draw. Other values are added to the look, even one
        // that equals the material's own.
        if (property && property->kind == ShaderProperty::Kind::Instance)
            instance[std::size_t(property->offset)] = value;
        else if (property)
            look += MixValue(Mix(1, std::uint64_t(id)), value);
    }
    return look;
}

void Material::PrepareTextures(GpuDevice& device, Texture* main, const MaterialProperties* block,
                               DrawCall& call) const {
    static const int mainTexture = PropertyId("_MainTex");
    for (const ShaderProperty& property : m_Shader->GetSource().properties) {
        if (property.kind != ShaderProperty::Kind::Texture) continue;
        // The first one found wins: the block's, then `main` for _MainTex alone, then the
        // material's, then the global one, and last a plain texture, so that no slot is left out.
        Texture* texture = block ? block->FindTexture(property.id) : nullptr;
        if (!texture && property.id == mainTexture) texture = main;
        if (!texture) texture = m_Properties.FindTexture(property.id);
        if (!texture) texture = Shader::GetGlobalTexture(property.id).Get();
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
                // A lone number goes to x, where GetFloat looks: 0.5 becomes (0.5, 0, 0, 0).
                properties.numbers.push_back({id, {float(value.ToNumber()), 0, 0, 0}});
            }
        });
    }
};

// What Resolve works out is not stored, since it follows from these fields.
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
