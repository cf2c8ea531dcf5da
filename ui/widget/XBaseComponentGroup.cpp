/*
 * Makes the two lookups by index callable by name through the type description; the lookups
 * themselves are virtual.
 */
#include "ui/widget/XBaseComponentGroup.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XBaseComponentGroup) {
    type.Method("GetItemAt", &XBaseComponentGroup::GetItemAt)
        .Method("GetItemParamAt", &XBaseComponentGroup::GetItemParamAt);
}

}  // namespace halcyon
