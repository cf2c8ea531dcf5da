#include "engine/physics/BoxCollider.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

static std::vector<BoxCollider*>& RunningBoxes() {
    static std::vector<BoxCollider*> boxes;
    return boxes;
}

void BoxCollider::OnEnabled() {
    RunningBoxes().push_back(this);
}
void BoxCollider::OnDisabled() {
    std::erase(RunningBoxes(), this);
}

std::optional<float> BoxCollider::RaycastGround(Vector2 from, Vector2 direction, float distance,
                                                int layerMask) {
    std::optional<float> nearest;
    for (const BoxCollider* box : RunningBoxes()) {
        if (!(unsigned(layerMask) >> unsigned(box->GetObject()->GetLayer()) & 1)) continue;
        const std::optional<float> met = box->Meet(from, direction.Normalized(), nearest.value_or(distance));
        if (met) nearest = met;
    }
    return nearest;
}

std::optional<float> BoxCollider::Meet(Vector2 from, Vector2 direction, float distance) const {
    const Ref<Transform> transform = GetTransform();
    const Matrix4 toLocal = transform->GetWorldToLocal();
    const Vector3 start = toLocal.Point({from.x, transform->TransformPoint(m_Center).y, from.y}) - m_Center;
    const Vector3 step = toLocal.Direction({direction.x, 0, direction.y});
    // Between the two sides of each axis, and for as long as between both.
    float enter = 0, leave = distance;
    const auto clip = [&](float at, float speed, float half) {
        if (speed == 0) return std::abs(at) <= half;
        const float a = (-half - at) / speed, b = (half - at) / speed;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
        return enter <= leave;
    };
    const bool meets = clip(start.x, step.x, m_Size.x / 2) && clip(start.z, step.z, m_Size.z / 2);
    return meets ? std::optional(enter) : std::nullopt;
}

HALCYON_DESCRIBE(BoxCollider) {
    type.Stored("center", &BoxCollider::m_Center)
        .Stored("size", &BoxCollider::m_Size)
        .Property("center", &BoxCollider::GetCenter, &BoxCollider::SetCenter)
        .Property("size", &BoxCollider::GetSize, &BoxCollider::SetSize);
}

}  // namespace halcyon
