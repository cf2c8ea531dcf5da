/*
 * Offers the frame counter to scripts; both flags hold on frames 4 and 8, only the first on 6.
 */
#include "framework/time/TickUtil.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(TickUtil) {
    type.Method("Tick", &TickUtil::Tick)
        .Property("isTwoRatioFrame", &TickUtil::IsTwoRatioFrame)
        .Property("isFourRatioFrame", &TickUtil::IsFourRatioFrame);
}

}  // namespace halcyon
