/*
 * Loads a bubble's prefab by name, hangs it under a container and passes visibility and values on
 * to its widgets by index. Make has to succeed first; until then the other calls do nothing.
 */
#include "game/home/StatusBubble.h"

#include "assets/facade/ResFacade.h"
#include "engine/core/Format.h"
#include "ui/util/XUIUtils.h"

namespace halcyon {

bool StatusBubble::Make(std::string_view name, Ref<Transform> container) {
    // A second call keeps the first group, even if it asks for another name or container.
    if (m_Group) return true;
    const Ref<SceneObject> object =
        ResFacade::LoadGameObjectByPath(Format("UI/Prefab/worldUI/{0}.prefab", name));
    if (!object) return false;
    object->GetTransform()->SetParent(container, false);
    m_Group = object->GetOrAddComponent<XUIGroup>();
    return true;
}

void StatusBubble::Destroy() {
    if (m_Group) m_Group->GetObject()->Destroy();
}

void StatusBubble::SetActive(bool active) const {
    if (m_Group) m_Group->GetObject()->SetActive(active);
}

void StatusBubble::ShowElement(int index, bool isShown) const {
    // An index without a widget is passed over.
    if (const Ref<Component> element = m_Group ? m_Group->GetUI(index) : nullptr)
        element->GetObject()->SetActive(isShown);
}

void StatusBubble::SetElement(int index, const Value& value) const {
    if (m_Group) XUIUtils::SetUIValue(m_Group->GetUI(index), value);
}

}  // namespace halcyon
