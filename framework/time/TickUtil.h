#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Counts frames, for work that is done in every second or fourth one only.
class TickUtil {
    HALCYON_PLAIN(TickUtil)

    static void Tick() { ++s_Frame; }  ///< once a frame
    static bool IsTwoRatioFrame() { return s_Frame > 0 && s_Frame % 2 == 0; }
    static bool IsFourRatioFrame() { return s_Frame > 0 && s_Frame % 4 == 0; }

private:
    static inline unsigned s_Frame = 0;
};

}  // namespace halcyon
