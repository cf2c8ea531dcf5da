#pragma once

#include "engine/navigation/Avoidance.h"
#include "framework/modules/TSingleton.h"

namespace halcyon {

HALCYON_ENUM(MovementPlane, XZ, XY)

/// The game's local avoidance. It is dormant: nothing ticks it, and no entity has an RVOMoveComponent.
class XRVOSimulator final : public TSingleton<XRVOSimulator> {
    HALCYON_CLASS(XRVOSimulator, Counted)
public:
    void Tick();

    Vector2 To2D(Vector3 point) const {
        return {point.x, movementPlane == MovementPlane::XZ ? point.z : point.y};
    }
    Vector3 To3D(Vector2 point) const {
        return movementPlane == MovementPlane::XZ ? Vector3(point.x, 0, point.y) : Vector3(point);
    }

    Avoidance simulator;
    int desiredSimulationFPS = 30;
    float symmetryBreakingBias = 0.1f;
    MovementPlane movementPlane = MovementPlane::XZ;
    // Only stored: the steps run on the main thread.
    int workerThreads = 2;
    bool doubleBuffering = true;
};

}  // namespace halcyon
