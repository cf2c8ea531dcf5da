/*
 * Finds where rays enter boxes that may be turned, scaled and moved. Enabled boxes keep themselves
 * in a shared list, which ray queries walk through. A ray in space is first held against a cached
 * ball around the box, then taken into the box's own coordinates and clipped there; a ray on the
 * ground goes straight to the clipping and leaves out height.
 */
#include "engine/physics/BoxCollider.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// Holds plain pointers: a box enters when enabled and leaves when disabled.
static std::vector<BoxCollider*> g_Enabled;

// The span is good until a box is enabled or disabled, as either changes the vector beneath it.
std::span<BoxCollider* const> BoxCollider::GetEnabled() {
    return g_Enabled;
}

void BoxCollider::OnEnabled() {
    m_Place = g_Enabled.size();
    g_Enabled.push_back(this);
}

// The last box fills the gap, which needs no search but changes the order: without A, the list A,
// B, C becomes C, B. The moved box must learn its new place, or its own removal would hit the
// wrong entry. For the last box itself this is harmless.
void BoxCollider::OnDisabled() {
    g_Enabled[m_Place] = g_Enabled.back();
    g_Enabled[m_Place]->m_Place = m_Place;
    g_Enabled.pop_back();
}

// The placement version knows nothing of the centre, so the ball has to be dropped by hand.
void BoxCollider::SetCenter(Vector3 center) {
    m_Center = center;
    m_BallVersion.reset();
}

void BoxCollider::SetSize(Vector3 size) {
    m_Size = size;
    m_BallVersion.reset();
}

std::optional<float> BoxCollider::Meet(Vector3 from, Vector3 direction, float length) {
    const Transform& transform = OwnTransform();
    if (m_BallVersion != transform.GetPlacementVersion()) {
        const Matrix4& toWorld = transform.GetLocalToWorld();
        m_BallVersion = transform.GetPlacementVersion();
        m_BallCenter = toWorld.Point(m_Center);
        // Half the sum of the three edges is never less than half the diagonal, even if the axes
        // are skewed. A unit cube gets 1.5 where about 0.87 would do.
        m_BallRadius =
            (toWorld.Direction({m_Size.x, 0, 0}).Length() + toWorld.Direction({0, m_Size.y, 0}).Length() +
             toWorld.Direction({0, 0, m_Size.z}).Length()) /
            2;
    }
    // With a direction of length 1, the cross product is as long as the ball's centre is far from
    // the ray's line. The negated comparison also turns NaN into a miss.
    if (!(Cross(m_BallCenter - from, direction).SquaredLength() < m_BallRadius * m_BallRadius))
        return std::nullopt;
    return Enter(from, direction, length, true);
}

// The ray runs at the height of the box's centre, which matters for a tilted box.
std::optional<float> BoxCollider::MeetOnGround(Vector2 from, Vector2 direction, float length) const {
    const float height = GetTransform()->TransformPoint(m_Center).y;
    return Enter({from.x, height, from.y}, {direction.x, 0, direction.y}, length, false);
}

std::optional<float> BoxCollider::Enter(Vector3 from, Vector3 direction, float length,
                                        bool heightCounts) const {
    const Matrix4 toLocal = GetTransform()->GetWorldToLocal();
    if (toLocal.m[3][3] == 0) return std::nullopt;  // scaled to nothing
    // The step is not normalized again, so clipping still counts in world distance: a box scaled
    // by 2 halves both the offset and the step.
    const Vector3 start = toLocal.Point(from) - m_Center, step = toLocal.Direction(direction);
    // Between the two sides of each axis, and for as long as between all.
    float enter = 0, leave = length;
    // From 10 above a side of 1 at speed −1, the planes are met at 10.5 and 9.5, so the ray is
    // inside from 9.5 to 10.5. A ray parallel to the sides is either between them throughout or
    // never. As enter begins at 0, a start inside answers 0 and a box behind fails.
    const auto clip = [&](float at, float speed, float size) {
        const float half = std::abs(size) / 2;
        if (speed == 0) return std::abs(at) <= half;
        const float a = (-half - at) / speed, b = (half - at) / speed;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
        return enter <= leave;
    };
    const bool meets = clip(start.x, step.x, m_Size.x) && clip(start.z, step.z, m_Size.z) &&
                       (!heightCounts || clip(start.y, step.y, m_Size.y));
    return meets ? std::optional(enter) : std::nullopt;
}

HALCYON_DESCRIBE(BoxCollider) {
    type.Stored("center", &BoxCollider::m_Center)
        .Stored("size", &BoxCollider::m_Size)
        .Property("center", &BoxCollider::GetCenter, &BoxCollider::SetCenter)
        .Property("size", &BoxCollider::GetSize, &BoxCollider::SetSize);
}

}  // namespace halcyon
