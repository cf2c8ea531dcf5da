/*
 * Gives scripts an immediate layout rebuild of the rectangle that belongs to the given component's
 * object.
 */
#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

struct UILayoutUtil {
    HALCYON_PLAIN(UILayoutUtil)
};
HALCYON_DESCRIBE(UILayoutUtil) {
    type.Method("RebuildLayout",
                [](Ref<Component> component) { Layout::RebuildNow(component->GetTransform()->AsRect()); });
}

}  // namespace halcyon
