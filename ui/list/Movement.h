#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The way in which a list scrolls.
HALCYON_ENUM_AS(Movement, "XRingList.Movement", Horizontal, Vertical)

/// A list that its scroll view follows.
struct IScrollingList {
    virtual ~IScrollingList() = default;
    virtual Movement GetMovement() const = 0;
};

}  // namespace halcyon
