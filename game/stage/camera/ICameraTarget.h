#pragma once

#include "engine/core/Math.h"

namespace halcyon {

/// Whatever the camera can follow.
class ICameraTarget {
public:
    virtual Vector3 GetDisplayPosition() const = 0;
    virtual Vector3 GetForward() const = 0;

protected:
    ~ICameraTarget() = default;
};

}  // namespace halcyon
