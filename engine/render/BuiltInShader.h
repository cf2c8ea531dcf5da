#pragma once

#include <string>
#include <string_view>

#include "engine/object/FieldTypes.h"
#include "engine/render/Shader.h"

namespace halcyon {

/// A shader that is part of the program: a constant in the file that needs it. A material of the content
/// names it in place of a file: {"shader": "Skeleton"}.
class BuiltInShader {
public:
    BuiltInShader(const char* name, std::string source);
    BuiltInShader(const BuiltInShader&) = delete;
    BuiltInShader& operator=(const BuiltInShader&) = delete;

    const Ptr<Shader>& Get() const;                  ///< parsed when it is first needed
    static Ptr<Shader> Find(std::string_view name);  ///< nothing for an unknown one

private:
    static inline const BuiltInShader* s_Last = nullptr;

    const char* m_Name;
    std::string m_Source;
    const BuiltInShader* m_Previous;
    mutable Ptr<Shader> m_Shader;
};

/// Whoever stores a shader includes this.
template <>
struct FieldIo<Ptr<Shader>> : PlainFieldIo<Ptr<Shader>> {
    static void Read(Ptr<Shader>& field, const DataNode& data, FieldReader& reader);
};

}  // namespace halcyon
