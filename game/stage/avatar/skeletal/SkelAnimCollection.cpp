#include "engine/object/ClassBuilder.h"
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

HALCYON_DESCRIBE(SkelAnimCollection) {
    using Self = SkelAnimCollection;
    type.Constructor<>()
        .Setting("anim", &Self::anim)
        .Setting("trackIndex", &Self::trackIndex)
        .Setting("isLoop", &Self::isLoop)
        .Method("Init", &Self::Init);
}

}  // namespace halcyon
