/*
 * Describes the base classes of list effects; of their hooks, only the toggle and expand ones are
 * published by name.
 */
#include "ui/list/ListTweens.h"

#include "engine/object/ClassBuilder.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

HALCYON_DESCRIBE(XListTween) {
    type.Method("OnSelectNewToggle", &XListTween::OnSelectNewToggle);
}

HALCYON_DESCRIBE(XRingListTween) {}

HALCYON_DESCRIBE(XDropDownBaseTween) {
    type.Method("OnExpand", &XDropDownBaseTween::OnExpand);
}

}  // namespace halcyon
