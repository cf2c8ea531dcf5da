#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// Clockwise from above, with the ground's +z up on the screen.
HALCYON_ENUM(FacingDir, Up, RightUp, Right, RightDown, Down, LeftDown, Left, LeftUp)

/// All that follows from a facing.
struct Facing {
    static constexpr int kCount = 8;
    static constexpr int kSlotCount = 5;

    float sectorEnd;      ///< degrees clockwise from up at which the next one begins
    float rotation;       ///< of a static model in its plane
    Vector3 direction;    ///< on the ground; the diagonals are not normalised
    int slot;             ///< the drawing that serves it
    bool isMirrored;      ///< that drawing is mirrored for it
    const char* keyword;  ///< ends the file name of a model that is drawn so
    float followerYaw;    ///< of what hangs on a bone

    static const Facing* Of(FacingDir dir);  ///< null for a number that is no facing
    static FacingDir Turned(FacingDir dir, int stepsClockwise);
};

}  // namespace halcyon
