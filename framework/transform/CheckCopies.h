#pragma once

#include <algorithm>
#include <limits>

#include "engine/core/Count.h"
#include "framework/transform/Original.h"

namespace halcyon {

/// Before `count` copies are made below `parent`: an Error when there would be no end to it.
inline void CheckCopies(const Original& source, const Ref<Transform>& parent, std::int64_t count) {
    if (count <= 1) return;
    SoundCount(int(std::min<std::int64_t>(count, std::numeric_limits<int>::max())), kMostObjects);
    if (source && parent->IsChildOf(source->GetTransform()))  // each copy would double it
        throw Error("An object cannot be filled with copies of itself", {}, "ArgumentError");
}

}  // namespace halcyon
