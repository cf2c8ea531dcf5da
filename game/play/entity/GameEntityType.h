#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// clang-format off
/// The numbers by which code and scripts tell the kinds of entities.
HALCYON_ID_CLASS(GameEntityType,
    DynamicEntity = 1, MonsterEntity = 2, PlayerRoleEntity = 3, PlotDynamicEntity = 4, RoleEntity = 5,
    SceneGameEntity = 6, TrapGameEntity = 7, TriggerGameEntity = 8, ObstacleWallEntity = 9,
    FightPetEntity = 10, CommonStateNpcEntity = 11, BulletGameEntity = 12, MercenaryEntity = 13,
    CollectionEntity = 14, HomeBuildingEntity = 20, HomePetEntity = 21, YardBuildingEntity = 22)
// clang-format on

}  // namespace halcyon
