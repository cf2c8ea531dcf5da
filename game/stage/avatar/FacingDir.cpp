/*
 * Keeps the table of what follows from each facing, and finds and turns facings by their number.
 */
#include "game/stage/avatar/FacingDir.h"

#include <limits>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// Rows stand in the order of the enum, because Of uses the value as index.
static constexpr Facing kFacings[Facing::kCount] = {
    {15, 90, {0, 0, 1}, 0, false, "u", 270},         {75, 45, {1, 0, 1}, 1, false, "ru", 315},
    {105, 0, {1, 0, 0}, 2, false, "r", 0},           {165, -45, {1, 0, -1}, 3, false, "rd", 45},
    {195, -90, {0, 0, -1}, 4, false, "d", 90},       {255, -135, {-1, 0, -1}, 3, true, "Undefined", 45},
    {285, 180, {-1, 0, 0}, 2, true, "Undefined", 0}, {345, 135, {-1, 0, 1}, 1, true, "Undefined", 270},
};

const Facing* Facing::Of(FacingDir dir) {
    // As unsigned, a negative number becomes huge and fails the same test.
    return unsigned(dir) < unsigned(kCount) ? &kFacings[int(dir)] : nullptr;
}

FacingDir Facing::Turned(FacingDir dir, int stepsClockwise) {
    // Negative steps work because unsigned wrap-around is a multiple of 8: Up turned by -1 gives
    // 7, LeftUp.
    return FacingDir((unsigned(dir) + unsigned(stepsClockwise)) % unsigned(kCount));
}

HALCYON_EXTEND(FacingDir) {
    type.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());  // tables hold any number
}

}  // namespace halcyon
