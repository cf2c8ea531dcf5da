/*
 * Resolves the name of a clicked object on demand and describes both parameter types, so that they
 * can be built and read by name.
 */
#include "ui/widget/XClickParam.h"

#include "engine/object/ClassBuilder.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

const std::string& XClickParam::GetActionName() const {
    // An empty name means not yet looked up. Once found it stays, even if the object is renamed;
    // without an object the result is empty and the next call tries again.
    if (m_ActionName.empty() && actionGO) m_ActionName = actionGO->GetName();
    return m_ActionName;
}

HALCYON_DESCRIBE(XClickParam) {
    type.Constructor<>()
        .Constructor<Ref<SceneObject>, Value, Ref<XBaseComponentGroup>>()
        .Constructor<Ref<SceneObject>, Value, int>()
        .Constructor<int>()
        .Constructor<Ref<SceneObject>>()
        .Property("actionUIGroup", &XClickParam::actionUIGroup)
        .Property("actionGO", &XClickParam::actionGO)
        .Property("actionParam", &XClickParam::actionParam)
        .Property("index", &XClickParam::index)
        .Property("actionName", &XClickParam::GetActionName);
}

HALCYON_DESCRIBE(XToggleParam) {
    type.Constructor<int, Value>()
        .Property("index", &XToggleParam::index)
        .Property("actionParam", &XToggleParam::actionParam);
}

}  // namespace halcyon
