/*
 * Measures how far boxes lie from the camera on the ground plane. UpdateCamera must come first, as
 * IsCull and GetDistanceSqure use the position it stores.
 */
#include "assets/split/TrellisSpaceManager.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void TrellisSpaceManager::UpdateCamera(const Transform& space, const Camera& camera) {
    // Brought into the space of the boxes, so they can be compared without being transformed
    // themselves.
    m_Camera = space.InverseTransformPoint(camera.GetTransform()->GetPosition());
}

bool TrellisSpaceManager::IsCull(float distance, Bounds box) const {
    const Vector3 beyond = m_Camera - box.max, before = box.min - m_Camera;
    // Inside the box all four values are negative or zero. With the camera at x 0 and a box from x
    // 30 to 50 that spans its z, the result is 30: culled at distance 25, kept at 30.
    return std::max({beyond.x, before.x, beyond.z, before.z}) > distance;
}

float TrellisSpaceManager::GetDistance(Vector3 a, Vector3 b) const {
    return Vector2{a.x - b.x, a.z - b.z}.Length();
}
float TrellisSpaceManager::GetDistanceSqure(Bounds box) const {
    const Vector3 way = box.Center() - m_Camera;
    return way.x * way.x + way.z * way.z;
}
bool TrellisSpaceManager::IsHigh(float, Bounds) const {
    throw Error("TrellisSpaceManager.IsHigh is not implemented");
}

HALCYON_DESCRIBE(TrellisSpaceManager) {
    type.Constructor<>()
        .Method("UpdateCamera", &TrellisSpaceManager::UpdateCamera)
        .Method("IsCull", &TrellisSpaceManager::IsCull)
        .Method("GetDistance", &TrellisSpaceManager::GetDistance)
        .Method("GetDistanceSqure", &TrellisSpaceManager::GetDistanceSqure)
        .Method("IsHigh", &TrellisSpaceManager::IsHigh);
}

}  // namespace halcyon
