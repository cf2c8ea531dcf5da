#include "game/stage/avatar/skeletal/SkelAnimCollection.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(SkelAnimCollection) {
    using Self = SkelAnimCollection;
    type.Constructor<>()
        .Setting("anim", &Self::anim)
        .Setting("trackIndex", &Self::trackIndex)
        .Setting("isLoop", &Self::isLoop)
        .Method("Init", &Self::Init);
}

}  // namespace halcyon
