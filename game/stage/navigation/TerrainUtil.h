#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

class TerrainUtil {
    HALCYON_PLAIN(TerrainUtil)

    /// Puts the position on the ground, which is flat and everywhere.
    static bool GetGroundY(Vector3& position) {
        position.y = 0;
        return true;
    }
};

}  // namespace halcyon
