/*
 * Registers the settings of an effect's template and the fields of its debug mirror by name; they
 * are plain data, and PlacedEffect reads the duration and the hang bone from them.
 */
#include "game/play/fx/EffectFx.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(EffectFx) {
    type.Setting("hangBone", &EffectFx::hangBone)
        .Setting("duration", &EffectFx::duration)
        .Setting("unhangTime", &EffectFx::unhangTime)
        .Setting("randomOffsetRadius", &EffectFx::randomOffsetRadius)
        .Setting("followSortingOrder", &EffectFx::followSortingOrder)
        .Setting("isFlip", &EffectFx::isFlip)
        .Setting("isRotate", &EffectFx::isRotate)
        .Setting("randomAngle", &EffectFx::randomAngle)
        .Setting("lowRenderRQ", &EffectFx::lowRenderRQ);
}

HALCYON_DESCRIBE(DebugEffect) {
    type.Setting("effectPath", &DebugEffect::effectPath).Setting("effectTime", &DebugEffect::effectTime);
}

}  // namespace halcyon
