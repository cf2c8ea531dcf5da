#pragma once

#include <optional>

#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "game/stage/camera/ICameraTarget.h"

namespace halcyon {

class Camera;

/// The rig that keeps a camera looking at a point or a target. It slides the camera and never turns it, and
/// it follows exactly: rotations and speeds are taken and change nothing.
///
/// A new goal replaces the old one with its callback, which runs once, in the update that first places the
/// camera there. The forms with "Now" place it at once as well.
class FollowTarget final : public Counted {
    HALCYON_CLASS(FollowTarget, Counted)
public:
    using ScreenOffset = std::optional<Vector2>;  ///< pixels by which the goal lies beside the centre

    explicit FollowTarget(Ref<Camera> camera);

    void LookAt(Vector3 point, float distance, Vector3 rotation, Vector3 offset, ScreenOffset onScreen,
                Callback<void()> arrived);
    void LookAtNow(Vector3 point, float distance, Vector3 rotation, Vector3 offset, ScreenOffset onScreen,
                   Callback<void()> arrived);
    /// Without a target the camera stays. When the target has gone it looks at its last place.
    void Follow(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                ScreenOffset onScreen, Callback<void()> arrived);
    void FollowNow(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                   ScreenOffset onScreen, Callback<void()> arrived);

    /// The ground that the view stays within; its y is the world's z. All zero: no limit.
    void ChangeLimitRect(Rect ground) { m_Limit = ground; }
    void ChangeViewSize(float size);  ///< orthographic size, or else field of view
    void ChangeDistance(float distance) { m_Goal.distance = distance; }  ///< waits for a form with "Now"
    void ChangeRotation(Vector3) {}
    void ChangeMoveSpeed(float) {}

    void UpdateFrame();
    void DrawLine() const;  ///< for developers, from the camera to what it looks at

private:
    struct Goal {
        std::optional<Vector3> point;
        Ref<ICameraTarget> target;
        float distance = 0;
        Vector3 offset;
        ScreenOffset onScreen;
        Callback<void()> arrived;
    };

    void SetGoal(Goal goal);
    std::optional<Vector3> ReadGoal();
    void PlaceNow();
    void Place(Vector3 goal, float easing);
    Vector3 Limited(Vector3 position);
    void MeasureView();

    Ref<Camera> m_Camera;
    Goal m_Goal;
    std::optional<Vector3> m_LookedAt;
    float m_Distance = 0;
    Vector2 m_ScreenOffset;  // on its way to the goal's
    Rect m_Limit;
    Vector2 m_ViewExtent;                 // on the ground; negative where the screen runs against the world
    std::optional<Vector2> m_MeasuredAt;  // the size of the screen at that time
};

}  // namespace halcyon
