/*
 * Links shader constants into a list as they are constructed, so that stored fields can find them
 * by name.
 */
#include "engine/render/BuiltInShader.h"

#include <utility>

namespace halcyon {

BuiltInShader::BuiltInShader(const char* name, std::string source)
    : m_Name(name), m_Source(std::move(source)), m_Previous(std::exchange(s_Last, this)) {}

const Ptr<Shader>& BuiltInShader::Get() const {
    if (!m_Shader) {
        m_Shader = Make<Shader>(m_Source);
        m_Shader->SetName(m_Name);
    }
    return m_Shader;
}

Ptr<Shader> BuiltInShader::Find(std::string_view name) {
    for (const BuiltInShader* shader = s_Last; shader; shader = shader->m_Previous)
        if (shader->m_Name == name) return shader->Get();
    return nullptr;
}

void FieldIo<Ptr<Shader>>::Read(Ptr<Shader>& field, const DataNode& data, FieldReader& reader) {
    // Built-in names win over assets; empty data clears the field.
    field = data ? BuiltInShader::Find(data.ToText()) : nullptr;
    if (data && !field) field = reader.FindAsset(data.ToText(), TypeOf<Shader>()).As<Shader>();
}

}  // namespace halcyon
