/*
 * Finds the index of the grid cell that a coordinate falls in, and shows scripts a cell's indices.
 */
#include "game/play/world/CellGrid.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

int GridCell::IndexOf(float coordinate, float cellSize) {
    // Lies within int, so that the cast holds even for infinity.
    constexpr float kFarthest = 1e9f;
    const float index = std::nearbyint(coordinate / cellSize);
    return std::isnan(index) ? 0 : int(std::clamp(index, -kFarthest, kFarthest));
}

HALCYON_DESCRIBE(GridCell) {
    type.Property("IndexX", &GridCell::GetIndexX).Property("IndexZ", &GridCell::GetIndexZ);
}

}  // namespace halcyon
