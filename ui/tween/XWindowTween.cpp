/*
 * Registers the window's tween, which takes its behaviour from XTweenAnimList.
 */
#include "ui/tween/XWindowTween.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XWindowTween) {}

}  // namespace halcyon
