/*
 * Turns a goal, which is a fixed point or a moving target plus an offset, into a camera position
 * that lies behind it along the camera's own forward axis. LookAt and Follow only store the goal,
 * and UpdateFrame reads it afresh and places the camera. The forms with "Now" store it the same
 * way and then place the camera through the same code. At the end the position is clamped to the
 * limit, so the camera may stand elsewhere than the goal asks.
 */
#include "game/stage/camera/FollowTarget.h"

#include <algorithm>
#include <utility>

#include "engine/gui/DebugDraw.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr float kOffsetEasing = 0.5f;  // the share of the way that the screen offset goes in an update

/// In the middle where the bounds have crossed, as they do when the view is wider than the ground.
float Within(float value, float least, float most) {
    // With ground from 0 to 4 and a view 24 wide, least is 12 and most is -8, which gives 2. The
    // test must come first, as std::clamp is undefined for crossed bounds.
    return least > most ? (least + most) / 2 : std::clamp(value, least, most);
}

}  // namespace

FollowTarget::FollowTarget(Ref<Camera> camera) : m_Camera(camera) {}

void FollowTarget::LookAt(Vector3 point, float distance, Vector3, Vector3 offset, ScreenOffset onScreen,
                          Callback<void()> arrived) {
    SetGoal({point, nullptr, distance, offset, onScreen, std::move(arrived)});
}
void FollowTarget::LookAtNow(Vector3 point, float distance, Vector3 rotation, Vector3 offset,
                             ScreenOffset onScreen, Callback<void()> arrived) {
    // The goal has to be stored before PlaceNow reads it. The callback stays in the goal until the
    // next UpdateFrame.
    LookAt(point, distance, rotation, offset, onScreen, std::move(arrived));
    PlaceNow();
}
void FollowTarget::Follow(Ref<ICameraTarget> target, float distance, Vector3, Vector3 offset,
                          ScreenOffset onScreen, Callback<void()> arrived) {
    SetGoal({std::nullopt, target, distance, offset, onScreen, std::move(arrived)});
}
void FollowTarget::FollowNow(Ref<ICameraTarget> target, float distance, Vector3 rotation, Vector3 offset,
                             ScreenOffset onScreen, Callback<void()> arrived) {
    Follow(target, distance, rotation, offset, onScreen, std::move(arrived));
    PlaceNow();
}

void FollowTarget::SetGoal(Goal goal) {
    m_Goal = std::move(goal);
    if (m_LookedAt) return;
    // The very first goal is looked at from as far away as the camera happens to stand.
    if (const std::optional<Vector3> point = ReadGoal()) {
        const Ref<Transform> eye = m_Camera->GetTransform();
        m_Distance = (eye->GetPosition() - *point).Length();
        // A filled m_LookedAt also marks that a goal has been read. While a target gives no
        // position it stays empty, and the next goal tries again.
        m_LookedAt = eye->GetPosition() + eye->GetForward() * m_Distance;
    }
}

std::optional<Vector3> FollowTarget::ReadGoal() {
    // Copying the target's position into the point is what leaves a place to look at once the
    // reference has become null.
    if (const ICameraTarget* target = m_Goal.target.Get()) m_Goal.point = target->GetDisplayPosition();
    if (!m_Goal.point) return std::nullopt;
    return *m_Goal.point + m_Goal.offset;
}

void FollowTarget::PlaceNow() {
    const std::optional<Vector3> goal = ReadGoal();
    if (!goal) return;
    // LookAt and Follow don't touch m_Distance, so a goal set by them is viewed from the distance
    // in use before.
    m_Distance = m_Goal.distance;
    Place(*goal, 1);
}

void FollowTarget::UpdateFrame() {
    const std::optional<Vector3> goal = ReadGoal();
    if (!goal) return;
    Place(*goal, kOffsetEasing);
    // The callback is taken out of the goal before it runs. It can therefore set a new goal with a
    // callback of its own without that one being cleared afterwards.
    std::exchange(m_Goal.arrived, {})();
}

void FollowTarget::Place(Vector3 goal, float easing) {
    if (!m_Camera) return;
    // A goal without a screen offset eases back to the centre. Towards 200 pixels the steps are
    // 100, 150, 175; an easing of 1 arrives at once.
    m_ScreenOffset = Lerp(m_ScreenOffset, m_Goal.onScreen.value_or(Vector2{}), easing);
    // Two points at the same depth turn pixels into a distance in the world. The camera goes the
    // opposite way, so that the goal appears beside the centre: at 50 pixels a unit, 100 pixels to
    // the right move it 2 units to the left.
    if (m_ScreenOffset != Vector2{})
        goal -= m_Camera->ScreenToWorldPoint({m_ScreenOffset, m_Distance}) -
                m_Camera->ScreenToWorldPoint({0, 0, m_Distance});
    m_LookedAt = goal;
    const Ref<Transform> eye = m_Camera->GetTransform();
    eye->SetPosition(Limited(goal - eye->GetForward() * m_Distance));
}

Vector3 FollowTarget::Limited(Vector3 position) {
    if (m_Limit == Rect{}) return position;
    // A resized screen shows a different stretch of ground, so the extent is measured again. Until
    // ChangeViewSize has measured once, there is nothing to renew.
    if (m_MeasuredAt && *m_MeasuredAt != m_Camera->GetTargetSize()) MeasureView();
    // Half a view is kept free on each side: ground from -20 to 20 under a view 24 wide leaves -8
    // to 8 for the camera.
    const Vector2 least = m_Limit.Min() + m_ViewExtent / 2, most = m_Limit.Max() - m_ViewExtent / 2;
    return {Within(position.x, least.x, most.x), position.y, Within(position.z, least.y, most.y)};
}

void FollowTarget::ChangeViewSize(float size) {
    if (!m_Camera) return;
    if (m_Camera->IsOrthographic())
        m_Camera->SetOrthographicSize(size);
    else
        m_Camera->SetFieldOfView(size);
    // The extent follows from the size, so it can be measured only after the size has been set.
    MeasureView();
}

void FollowTarget::MeasureView() {
    const Vector3 diagonal =
        m_Camera->ViewportToWorldPoint({1, 1, 0}) - m_Camera->ViewportToWorldPoint({0, 0, 0});
    m_ViewExtent = {diagonal.x, diagonal.z};
    m_MeasuredAt = m_Camera->GetTargetSize();
}

void FollowTarget::DrawLine() const {
    if (m_LookedAt && m_Camera) DebugDraw::Line(m_Camera->GetTransform()->GetPosition(), *m_LookedAt);
}

HALCYON_DESCRIBE(FollowTarget) {
    type.Constructor<Ref<Camera>>()
        .Method("LookAt", &FollowTarget::LookAt, nullptr, nullptr)
        .Method("LookAtNow", &FollowTarget::LookAtNow, nullptr, nullptr)
        .Method("Follow", &FollowTarget::Follow, nullptr, nullptr)
        .Method("FollowNow", &FollowTarget::FollowNow, nullptr, nullptr)
        .Method("ChangeLimitRect", &FollowTarget::ChangeLimitRect)
        .Method("ChangeViewSize", &FollowTarget::ChangeViewSize)
        .Method("ChangeDistance", &FollowTarget::ChangeDistance)
        .Method("ChangeRotation", &FollowTarget::ChangeRotation)
        .Method("ChangeMoveSpeed", &FollowTarget::ChangeMoveSpeed)
        .Method("UpdateFrame", &FollowTarget::UpdateFrame)
        .Method("DrawLine", &FollowTarget::DrawLine);
}

}  // namespace halcyon
