/*
 * Keeps the grid container informed of where an entity stands. Moves are passed on to the grid as
 * they happen; while the entity scans with the camera, the tick does that instead, since the
 * camera can move without the entity. A change of view sets the flag first and then goes to the
 * display, if there is one.
 */
#include "game/play/world/AOIComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

AOIComponent::AOIComponent(GameEntity& entity) : Super(entity), m_Container(Entities().GetGridContainer()) {}

Vector3 AOIComponent::GetAoiPosition() const {
    return m_ScanWithCamera ? CameraManager::GetInstance()->GetCurrentLookPosition()
                            : GetEntity().GetDisplayPosition();
}

void AOIComponent::SetInView(bool isInView) {
    if (IsRelease()) return;
    InAOI = isInView;
    if (auto* display = GetEntity().Get<DisplayComponent>()) display->SetIsInAOI(isInView);
}

void AOIComponent::FollowEntity() {
    if (!m_ScanWithCamera && !IsRelease()) m_Container->UpdateGrid(GetEntity());
}

void AOIComponent::OnTick(float) {
    // Without the camera a tick has nothing to do; ScanWithCamera wakes the component again.
    if (!m_ScanWithCamera) return Rest();
    m_Container->UpdateGrid(GetEntity());
}

void AOIComponent::OnRelease() {
    // The entity may be gone already, and then there is nothing to remove.
    if (GameEntity* entity = FindEntity()) m_Container->Remove(*entity);
}

HALCYON_DESCRIBE(AOIComponent) {
    type.Constructor<GameEntity&>()
        .Method("ScanWithCamera", &AOIComponent::ScanWithCamera)
        .Method("getGrid", &AOIComponent::getGrid)
        .Method("setGrid", &AOIComponent::setGrid)
        .Method("OnTargetEnterAOI", &AOIComponent::OnTargetEnterAOI)
        .Method("OnTargetLeaveAOI", &AOIComponent::OnTargetLeaveAOI)
        .Property("aoiPosition", &AOIComponent::GetAoiPosition)
        .Property("InAOI", &AOIComponent::InAOI);
}

}  // namespace halcyon
