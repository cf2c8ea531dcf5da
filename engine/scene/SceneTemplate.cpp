/*
 * Holds the objects read from a scene file until a scene takes them; those not taken are destroyed
 * with the asset.
 */
#include "engine/scene/SceneTemplate.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/TreeReader.h"

namespace halcyon {

Ptr<Asset> SceneTemplate::Read(const DataNode& data, FieldReader& reader) {
    const auto made = Make<SceneTemplate>();
    made->m_Root = TreeReader(reader).Read(data);
    return made;
}

SceneObject* SceneTemplate::TakeObjects() {
    // Emptied before Destroy, so that FreeResources leaves the handed-over objects alone.
    SceneObject* root = std::exchange(m_Root, nullptr).Get();
    Destroy();
    return root;
}

void SceneTemplate::FreeResources() {
    if (m_Root) m_Root->DestroyNow();
}

HALCYON_DESCRIBE(SceneTemplate) {}

}  // namespace halcyon
