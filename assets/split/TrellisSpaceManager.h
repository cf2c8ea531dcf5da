#pragma once

#include "framework/math/ScriptBounds.h"

namespace halcyon {

class Camera;
class Transform;

/// Tells what is too far from the camera. Height never counts.
class TrellisSpaceManager {
    HALCYON_PLAIN(TrellisSpaceManager)

    void UpdateCamera(const Transform& space, const Camera& camera);
    /// Whether the box lies further off than that along x or along z.
    bool IsCull(float distance, Bounds box) const;
    float GetDistance(Vector3 a, Vector3 b) const;
    float GetDistanceSqure(Bounds box) const;       ///< to its centre
    bool IsHigh(float distance, Bounds box) const;  ///< an Error: parts have one level of detail

private:
    Vector3 m_Camera;  // in the space of the boxes
};

}  // namespace halcyon
