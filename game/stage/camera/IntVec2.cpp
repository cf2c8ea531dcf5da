/*
 * Gives scripts a pair of ints that compares by value and starts as 0, 0 when nothing is passed.
 */
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// For scripts.
struct IntVec2 {
    HALCYON_PLAIN(IntVec2)
    IntVec2(int x = 0, int y = 0) : x(x), y(y) {}
    bool operator==(const IntVec2&) const = default;

    int x, y;
};

HALCYON_DESCRIBE(IntVec2) {
    type.Constructor<int, int>(0, 0).Property("x", &IntVec2::x).Property("y", &IntVec2::y);
}

}  // namespace halcyon
