#pragma once

#include "framework/text/OptionalText.h"
#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

class Helper_GameObject {
    HALCYON_PLAIN(Helper_GameObject)

    /// An object that has gone is logged with the text, if there is one, and reported to the callback.
    static void SafeSetActive(ObjectOrComponent object, bool active, OptionalText logText = {},
                              const Callback<void()>& onMissing = {});
};

}  // namespace halcyon
