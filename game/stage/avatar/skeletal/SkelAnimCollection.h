#pragma once

#include "engine/skeleton/SkeletonClip.h"

namespace halcyon {

/// A clip and how to play it, for data assets.
struct SkelAnimCollection {
    HALCYON_PLAIN(SkelAnimCollection)
    void Init() { *this = {}; }

    Ptr<SkeletonClip> anim;
    int trackIndex = 0;
    bool isLoop = false;
};

}  // namespace halcyon
