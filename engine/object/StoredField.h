#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object/Object.h"
#include "engine/object/Ptr.h"

namespace halcyon {

class DataNode;

/// Resolves what stored fields name: objects and components of the same template, and assets. A name that
/// leads nowhere is an Error.
class FieldReader {
public:
    virtual ~FieldReader() = default;
    /// A component's path may end in ":Class" where its object has several; a Type of SceneObject asks for
    /// the object.
    virtual Object* FindInTemplate(std::string_view path, const Type& type) = 0;
    virtual Ptr<Counted> FindAsset(std::string_view path, const Type& type) = 0;
    /// The builder collects these and refuses the file; the client logs them and keeps the default.
    virtual void Report(const std::string& problem) = 0;
};

/// Where references of a copied object point: into the copy if their target was copied too, else as before.
class FieldCopier {
public:
    virtual ~FieldCopier() = default;
    virtual Object* Translate(Object* target) = 0;
};

/// How fields of one C++ type are read and copied. See FieldTypes.h.
struct FieldType {
    void (*read)(void* field, const DataNode& data, FieldReader& reader);
    void (*copy)(void* field, const void* source, FieldCopier& copier);
};

/// A field that templates, data assets and copies know.
struct StoredField {
    std::string name;
    const FieldType* type;
    std::ptrdiff_t offset;  ///< from the Object, or from the start of a record

    void* At(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* At(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

/// Reads the members of `data` into the fields of their names; an unknown name is reported. The member
/// `except` is not a field.
void ReadFields(const Type& type, void* owner, const DataNode& data, FieldReader& reader,
                std::string_view except = {});
void CopyFields(const Type& type, void* owner, const void* source, FieldCopier& copier);

}  // namespace halcyon
