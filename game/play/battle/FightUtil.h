#pragma once

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// The rules of who fights whom.
class FightUtil {
    HALCYON_PLAIN(FightUtil)

    // Seen from the own player, who is neither. Before that has entered, nobody is.
    static bool IsFriendlyForces(GameEntity& entity);
    static bool IsEnemy(GameEntity& entity);
    /// Two forces that fight each other. Force 0 fights nobody.
    static bool IsForceRelation(int myCamp, int targetCamp);
};

}  // namespace halcyon
