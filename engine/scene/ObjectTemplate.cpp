#include "engine/scene/ObjectTemplate.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/TreeReader.h"

namespace halcyon {

Ptr<Asset> ObjectTemplate::Read(const DataNode& data, FieldReader& reader) {
    const auto made = Make<ObjectTemplate>();
    made->m_Prototype = TreeReader(reader).Read(data);
    return made;
}

void ObjectTemplate::FreeResources() {
    m_Prototype->DestroyNow();
}

HALCYON_DESCRIBE(ObjectTemplate) {
    type.Property("prototype", &ObjectTemplate::GetPrototype);
}

}  // namespace halcyon
