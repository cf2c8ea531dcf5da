#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The way in which a list scrolls.
enum class Movement { Horizontal, Vertical };
HALCYON_DESCRIBED(Movement)

/// A list that its scroll view follows.
struct IScrollingList {
    virtual ~IScrollingList() = default;
    virtual Movement GetMovement() const = 0;
};

}  // namespace halcyon
