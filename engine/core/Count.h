#pragma once

#include "engine/core/Error.h"
#include "engine/core/Format.h"

namespace halcyon {

constexpr int kMostItems = 1 << 20;
constexpr int kMostObjects = 1 << 14;

/// For a count from scripts or data, before room is made for it: below 0 it is 0, an absurd one is an Error.
inline int SoundCount(int count, int most = kMostItems) {
    if (count > most)
        throw Error(Format("A count of {0} is above the limit of {1}", count, most), {}, "ArgumentError");
    return count > 0 ? count : 0;
}

}  // namespace halcyon
