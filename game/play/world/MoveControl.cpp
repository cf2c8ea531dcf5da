#include "game/play/world/MoveControl.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/math/CoordinateUtil.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/entity/EntityAPI.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/joystick/MobileJoystick.h"

namespace halcyon {
namespace {

Vector3 ToGround(Vector2 axes) {
    return CoordinateUtil::DirectionFromCameraToWorldY(CameraManager::GetInstance()->GetCamera(), axes)
        .Normalized();
}

/// Not while a stick is held through a change of scene.
bool HasPlayer() {
    return FindPresentPlayer();
}

}  // namespace

void MoveControl::SetData(const Value&) {
    throw Error("MoveControl.SetData is not implemented");
}

void MoveControl::OnFirstFrame() {
    MobileJoystick& joystick = Need(m_Joystick.Get(), "the joystick of a MoveControl");
    joystick.onMoveStart.Add({this, &MoveControl::OnMoveStart});
    joystick.onMove.Add({this, &MoveControl::OnMove});
    joystick.onMoveEnd.Add({this, &MoveControl::OnMoveEnd});
}

void MoveControl::OnMoveStart(Ref<MobileJoystick>, Vector2 axes) {
    if (HasPlayer()) EntityAPI::MasterStartMove(ToGround(axes), true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoveStart);
}

void MoveControl::OnMove(Ref<MobileJoystick>, Vector2 axes) {
    if (HasPlayer()) EntityAPI::MasterMove(ToGround(axes), true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoving);
}

void MoveControl::OnMoveEnd(Ref<MobileJoystick>) {
    if (HasPlayer()) EntityAPI::MasterStopMove(true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoveEnd);
}

HALCYON_DESCRIBE(MoveControl) {
    type.Setting("m_Joystick", &MoveControl::m_Joystick);
}

}  // namespace halcyon
