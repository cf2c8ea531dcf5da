/*
 * Gives callers and scripts a single object through which to steer a camera. It makes a rig for
 * that camera and forwards each order to it, so goals, limits and callbacks are all kept in the
 * rig. UpdateFrame has to be called regularly, for it is what follows a target and runs the
 * callbacks.
 */
#pragma once

#include "game/stage/camera/FollowTarget.h"

namespace halcyon {

/// A camera with its rig. FollowTarget.h tells what the operations do.
class XCamera final : public Counted {
    HALCYON_CLASS(XCamera, Counted)
    using Rig = halcyon::FollowTarget;

public:
    using ScreenOffset = Rig::ScreenOffset;

    explicit XCamera(Ref<Camera> camera) : m_Rig(Make<Rig>(camera)) {}

    // Without onScreen the goal is shown in the centre.
    void LookAt(Vector3 point, float distance, Vector3 rotation, ScreenOffset onScreen = {},
                Callback<void()> arrived = {});
    void LookAtNow(Vector3 point, float distance, Vector3 rotation, ScreenOffset onScreen = {});
    void FollowTarget(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                      ScreenOffset onScreen = {}, Callback<void()> arrived = {});
    void FollowTargetNow(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                         ScreenOffset onScreen = {});
    /// Looks at the head of the target where it stands now.
    void CloseUpTarget(Ref<ICameraTarget> target, Vector2 onScreen);
    void CloseUpTargetNow(Ref<ICameraTarget> target, Vector2 onScreen);

    void ChangeViewSize(float size) { m_Rig->ChangeViewSize(size); }
    void ChangeRotation(Vector3 degrees) { m_Rig->ChangeRotation(degrees); }
    void ChangeDistance(float distance) { m_Rig->ChangeDistance(distance); }
    void ChangeMoveSpeed(float speed) { m_Rig->ChangeMoveSpeed(speed); }
    void ChangeLimitRect(Rect ground) { m_Rig->ChangeLimitRect(ground); }

    void UpdateFrame() { m_Rig->UpdateFrame(); }
    void Draw() const { m_Rig->DrawLine(); }

private:
    // Here look is the rig's LookAt or LookAtNow.
    void CloseUp(decltype(&Rig::LookAt) look, Ref<ICameraTarget> target, Vector2 onScreen);

    // Set in the constructor and const, so the methods use it without a check. The alias is needed
    // because inside this class FollowTarget names the method, not the rig's type.
    const Ptr<Rig> m_Rig;
};

}  // namespace halcyon
