#include "ui/widget/XButton.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XButton) {
    type.Method("OnUIClick", &XButton::OnUIClick).Method("OnUIDown", &XButton::OnUIDown);
}

}  // namespace halcyon
