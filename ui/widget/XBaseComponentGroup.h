#pragma once

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A widget that shows several things and can hand out each by its index.
class XBaseComponentGroup : public XBaseComponent {
    HALCYON_CLASS(XBaseComponentGroup, XBaseComponent)
public:
    virtual Ref<XBaseComponent> GetItemAt(int index) { return nullptr; }
    virtual Value GetItemParamAt(int index) { return {}; }
};

}  // namespace halcyon
