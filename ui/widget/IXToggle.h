#pragma once

#include "engine/object/Callback.h"

namespace halcyon {

/// An item that can be selected.
struct IXToggle {
    virtual ~IXToggle() = default;
    virtual void SetSelect(bool selected) = 0;
    /// Who sets one decides himself what a press on the item selects.
    virtual void SetSelectCallback(Callback<void(Ref<IXToggle> pressed)> callback) = 0;
};

}  // namespace halcyon
