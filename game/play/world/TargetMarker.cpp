/*
 * Hangs a marker object on a bone of an entity's model, loading it when there is none yet and
 * keeping it, inactive and detached, between wearers.
 */
#include "game/play/world/TargetMarker.h"

#include "assets/facade/ResFacade.h"
#include "engine/scene/Transform.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

namespace {
constexpr Vector3 kAboveShadow{0, 0.01f, 0};
}

void TargetMarker::ShowOn(const GameEntity& entity) {
    DisplayComponent* display = entity.Get<DisplayComponent>();
    if (!display) return;
    if (!m_Object) m_Object = ResFacade::LoadGameObjectByPath(m_Path);
    // A failed load leaves m_Object empty, so the next call tries again.
    if (!m_Object) return;
    // Hide sets the position back to zero, so the small lift is applied at every showing.
    if (m_Bone == BoneEnum::Foot_Shadow) m_Object->GetTransform()->SetLocalPosition(kAboveShadow);
    display->Hang(m_Object->GetTransform(), m_Bone);
    m_Object->SetActive(true);
}

void TargetMarker::Hide() {
    if (!m_Object) return;
    m_Object->SetActive(false);
    m_Object->GetTransform()->SetParent(nullptr, false);  // takes no size or turn along to the next wearer
    m_Object->GetTransform()->SetLocalPosition({});
}

}  // namespace halcyon
