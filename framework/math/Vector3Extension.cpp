/*
 * Lets scripts call to2D and to3D on vectors themselves; (3, 7) becomes (3, 0, 7), so a height
 * dropped by to2D does not return.
 */
#include "engine/object/ClassBuilder.h"
#include "framework/math/MathUtil.h"

namespace halcyon {

struct Vector3Extension {
    HALCYON_PLAIN(Vector3Extension)
};
HALCYON_DESCRIBE(Vector3Extension) {
    type.Extension("to2D", &MathUtil::To2D).Extension("to3D", [](Vector2 v) { return Vector3(v.x, 0, v.y); });
}

}  // namespace halcyon
