#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// The messages that come too often for the scripts' log of the traffic.
class MsgLogFilter {
    HALCYON_PLAIN(MsgLogFilter)

    static bool IngoreLog(int messageId);
};

}  // namespace halcyon
