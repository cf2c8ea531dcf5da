#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/math/CoordinateUtil.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/joystick/MobileJoystick.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Walks the own player by a joystick: up on the screen is ahead on the ground. The joystick's global events
/// are raised also when nobody can move.
class MoveControl final : public XBaseComponent {
    HALCYON_CLASS(MoveControl, XBaseComponent)
public:
    void SetData(const Value& data) override;  ///< an Error: it shows none

protected:
    void OnFirstFrame() override;

private:
    void OnMoveStart(Ref<MobileJoystick>, Vector2 axes);
    void OnMove(Ref<MobileJoystick>, Vector2 axes);
    void OnMoveEnd(Ref<MobileJoystick>);

    Ref<MobileJoystick> m_Joystick;
};

namespace {

Vector3 ToGround(Vector2 axes) {
    return CoordinateUtil::DirectionFromCameraToWorldY(CameraManager::GetInstance()->GetCamera(), axes)
        .Normalized();
}

/// None while a stick is held through a change of scene.
MasterMoveComponent* FindLegs() {
    return FindComponent<MasterMoveComponent>(Entities().GetMaster());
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
    if (auto* legs = FindLegs()) legs->BeginSteering(ToGround(axes), true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoveStart);
}

void MoveControl::OnMove(Ref<MobileJoystick>, Vector2 axes) {
    if (auto* legs = FindLegs()) legs->Steer(ToGround(axes), true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoving);
}

void MoveControl::OnMoveEnd(Ref<MobileJoystick>) {
    if (auto* legs = FindLegs()) legs->RequestStop(true);
    GlobalEventListener::DispatchEvent(GlobalEventDefine::OnJoysticMoveEnd);
}

HALCYON_DESCRIBE(MoveControl) {
    type.Setting("m_Joystick", &MoveControl::m_Joystick);
}

}  // namespace halcyon
