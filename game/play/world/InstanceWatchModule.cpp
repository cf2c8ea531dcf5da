/*
 * Lets the camera leave the own player in an instance and be dragged by swipes. Entering borrows
 * the camera from CameraManager and exiting returns it, so the two must stay paired; m_IsWatchMode
 * guards both against a second call. A change of scene during the mode either takes the camera
 * anew or ends the mode.
 */
#include "game/play/world/InstanceWatchModule.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/math/CoordinateUtil.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

namespace {
constexpr float kUnitsPerPixel = -0.01f;  // the ground goes with the finger
}

void InstanceWatchModule::OnInit() {
    Listen(GlobalEventDefine::On_Master_Enter_Scene, {this, &InstanceWatchModule::OnMasterEnterScene});
    GameInputManager::GetInstance()->EventOnSwipe.Add({this, &InstanceWatchModule::OnSwipe});
}

void InstanceWatchModule::EnterWatchMode() {
    const WorldManager& world = *WorldManager::GetInstance();
    if (m_IsWatchMode || !(world.IsInInstanceScene() || world.IsInTeamInstanceScene())) return;
    m_IsWatchMode = true;
    LetGoOfMaster();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Instance_WatchMode_Enter);
}

// Without a last master the camera looks at the origin.
void InstanceWatchModule::LetGoOfMaster() const {
    const GameEntity* master = Entities().GetLastMaster();
    CameraManager::GetInstance()->Borrow(this);
    CameraManager::GetInstance()->LookAt(master ? master->GetDisplayPosition() : Vector3());
}

void InstanceWatchModule::ExitWatchMode() {
    if (!m_IsWatchMode) return;
    // Cleared before the event, so a listener that calls ExitWatchMode again does nothing.
    m_IsWatchMode = false;
    GameEntity* master = Entities().GetMaster();
    const Ref<CameraManager> camera = CameraManager::GetInstance();
    // Return comes first, so the loan ends even when there is no master to follow.
    if (camera->Return(this) && master) camera->FollowTargetNow(master);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Instance_WatchMode_Exit);
}

void InstanceWatchModule::OnMasterEnterScene(const Value&) {
    if (!m_IsWatchMode) return;
    WorldManager::GetInstance()->IsInInstanceScene() ? LetGoOfMaster() : ExitWatchMode();
}

void InstanceWatchModule::OnSwipe(Gesture swipe) {
    if (!m_IsWatchMode || swipe.isOverUi) return;
    CameraManager& view = *CameraManager::GetInstance();
    // A swipe of 100 pixels to the right becomes -1 on the screen's x axis, which is then turned
    // to the ground by the camera's direction.
    view.MoveRelative(
        CoordinateUtil::DirectionFromCameraToWorldY(view.GetCamera(), swipe.delta * kUnitsPerPixel));
}

HALCYON_DESCRIBE(InstanceWatchModule) {
    using Self = InstanceWatchModule;
    type.Constructor<>()
        .Method("EnterWatchMode", &Self::EnterWatchMode)
        .Method("ExitWatchMode", &Self::ExitWatchMode)
        .Method("IsWatchMode", &Self::IsWatchMode);
}

}  // namespace halcyon
