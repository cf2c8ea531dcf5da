#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// On the root of an effect's template: how its author wants it placed, and for how long.
class EffectFx : public Component {
    HALCYON_CLASS(EffectFx, Component)
public:
    BoneEnum hangBone = BoneEnum::Root;
    float duration = 0;               ///< seconds, for those that end by themselves
    float unhangTime = 0;             ///< above 0: after so many seconds such a one stays behind
    float randomOffsetRadius = 0;     ///< along x and z, drawn anew at every placement
    bool followSortingOrder = false;  ///< it is drawn just behind its entity
    bool isFlip = false;              ///< when it points left it is mirrored, and not upside down
    bool isRotate = true;
    /// Least and most degrees by which it points aside from the line from the attacker to its entity.
    std::vector<float> randomAngle;
    bool lowRenderRQ = false;  ///< before all else that is blended in the same order
};

/// Shows in a view of the scene what lives; see EffectResFacade::m_Debug.
class DebugEffect final : public Component {
    HALCYON_CLASS(DebugEffect, Component)
public:
    std::string effectPath;
    float effectTime = 0;  ///< seconds left
};

}  // namespace halcyon
