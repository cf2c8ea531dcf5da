#pragma once

#include <optional>
#include <span>

#include "engine/physics/BoxCollider.h"

namespace halcyon {

struct RayHit {
    Ref<BoxCollider> collider;
    float distance = 0;  ///< 0 from inside
    Vector3 point;
};

/// Rays against the enabled boxes on the layers of a mask. Nothing is allocated.
namespace Physics {

std::optional<RayHit> Raycast(Vector3 from, Vector3 direction, float length, int layerMask);
/// Fills `hits` with the nearest ones, in their order, and answers that part of it.
std::span<RayHit> RaycastAll(Vector3 from, Vector3 direction, float length, int layerMask,
                             std::span<RayHit> hits);

/// How far a ray along the ground gets. Points and directions are (x, z) of the world; height does not count.
std::optional<float> RaycastGround(Vector2 from, Vector2 direction, float length, int layerMask);

}  // namespace Physics
}  // namespace halcyon
