#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// What scripts ask about the program.
class XKernel {
    HALCYON_PLAIN(XKernel)

    static inline bool IsApplicationQuiting = false;  ///< the scripts' own flag
};

}  // namespace halcyon
