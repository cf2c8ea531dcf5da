#include "engine/object/ClassBuilder.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A plain object as a part of a group, which shows, hides and grays it.
class XGOItem final : public XBaseComponent {
    HALCYON_CLASS(XGOItem, XBaseComponent)
};
HALCYON_DESCRIBE(XGOItem) {}

/// Marks an object for scripts that look for marked ones.
class XTag final : public Component {
    HALCYON_CLASS(XTag, Component)
};
HALCYON_DESCRIBE(XTag) {}

}  // namespace halcyon
