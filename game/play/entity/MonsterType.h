#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// What the column ObjectType of a monster's row says.
HALCYON_ID_CLASS(MonsterType, Normal = 1, Mini, Mvp, Boss, Summoned, SceneObject = 7, Mercenaries,
                 TowerObject, Escort, MvpPet)

}  // namespace halcyon
