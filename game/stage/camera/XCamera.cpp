/*
 * Passes orders for a camera on to its rig and fills in what the shorter signatures leave out: no
 * offset for a fixed point, and no callback for the forms with "Now". Close-ups do a little more,
 * as they first turn a target into a fixed point and a rotation. Both kinds of close-up share one
 * helper, which is told by a member pointer which operation of the rig to call.
 */
#include "game/stage/camera/XCamera.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"

namespace halcyon {

constexpr float kCloseUpDistance = 1.5f;
// Added to the target's display position as the goal's offset, so the rig aims 1.6 above it.
constexpr Vector3 kHead{0, 1.6f, 0};

void XCamera::LookAt(Vector3 point, float distance, Vector3 rotation, ScreenOffset onScreen,
                     Callback<void()> arrived) {
    m_Rig->LookAt(point, distance, rotation, {}, onScreen, std::move(arrived));
}
void XCamera::LookAtNow(Vector3 point, float distance, Vector3 rotation, ScreenOffset onScreen) {
    m_Rig->LookAtNow(point, distance, rotation, {}, onScreen, {});
}
void XCamera::FollowTarget(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                           ScreenOffset onScreen, Callback<void()> arrived) {
    m_Rig->Follow(target, distance, rotation, offset, onScreen, std::move(arrived));
}
void XCamera::FollowTargetNow(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                              ScreenOffset onScreen) {
    m_Rig->FollowNow(target, distance, rotation, offset, onScreen, {});
}

void XCamera::CloseUpTarget(Ref<ICameraTarget> target, Vector2 onScreen) {
    // Through LookAt the camera moves at the next update and keeps its present distance; the form
    // with "Now" takes over kCloseUpDistance.
    CloseUp(&Rig::LookAt, target, onScreen);
}
void XCamera::CloseUpTargetNow(Ref<ICameraTarget> target, Vector2 onScreen) {
    CloseUp(&Rig::LookAtNow, target, onScreen);
}
// One pointer type serves both operations because LookAt and LookAtNow of the rig have the same
// signature. They have to be changed together.
void XCamera::CloseUp(decltype(&Rig::LookAt) look, Ref<ICameraTarget> target, Vector2 onScreen) {
    const ICameraTarget* seen = target.Get();
    // When the target has gone, the rig keeps the goal it has.
    if (!seen) return;
    // Looks against the target's own direction: a target that faces (0, 0, 1) gives half a turn
    // about y. The rig takes this rotation without turning the camera.
    const Vector3 facingIt = Quaternion::Look(-seen->GetForward()).EulerAngles();
    (*m_Rig.*look)(seen->GetDisplayPosition(), kCloseUpDistance, facingIt, kHead, onScreen, {});
}

HALCYON_DESCRIBE(XCamera) {
    type.Constructor<Ref<Camera>>()
        .Method("LookAt", &XCamera::LookAt, nullptr, nullptr)
        .Method("LookAtNow", &XCamera::LookAtNow, nullptr)
        .Method("FollowTarget", &XCamera::FollowTarget, nullptr, nullptr)
        .Method("FollowTargetNow", &XCamera::FollowTargetNow, nullptr)
        .Method("CloseUpTarget", &XCamera::CloseUpTarget)
        .Method("CloseUpTargetNow", &XCamera::CloseUpTargetNow)
        .Method("ChangeViewSize", &XCamera::ChangeViewSize)
        .Method("ChangeRotation", &XCamera::ChangeRotation)
        .Method("ChangeDistance", &XCamera::ChangeDistance)
        .Method("ChangeMoveSpeed", &XCamera::ChangeMoveSpeed)
        .Method("ChangeLimitRect", &XCamera::ChangeLimitRect)
        .Method("UpdateFrame", &XCamera::UpdateFrame)
        .Method("Draw", &XCamera::Draw);
}

}  // namespace halcyon
