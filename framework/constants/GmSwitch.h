#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// What a game master has switched on for this run, a bit for each. Scripts set them through GmUtil.
struct GmSwitch {
    HALCYON_IDS(moveIgnoreDetection = 1, showServerPos = 2, grid = 4, HomeEdit = 8)

    static bool IsOn(int mask) { return s_Mask & mask; }  ///< any of them
    static void SetSwitch(int mask, bool on) { s_Mask = on ? s_Mask | mask : s_Mask & ~mask; }

private:
    static inline int s_Mask = 0;
};

}  // namespace halcyon
