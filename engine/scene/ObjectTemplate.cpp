/*
 * Reads a tree of objects as a template, marks it as a prototype before handing it out, and
 * destroys it when the asset frees its resources.
 */
#include "engine/scene/ObjectTemplate.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/TreeReader.h"

namespace halcyon {

Ptr<Asset> ObjectTemplate::Read(const DataNode& data, FieldReader& reader) {
    const auto made = Make<ObjectTemplate>();
    made->m_Prototype = TreeReader(reader).Read(data);
    ObjectTree::MakePrototype(*made->m_Prototype);
    return made;
}

void ObjectTemplate::FreeResources() {
    if (m_Prototype) ObjectTree::Destroy(*m_Prototype);
}

HALCYON_DESCRIBE(ObjectTemplate) {}

}  // namespace halcyon
