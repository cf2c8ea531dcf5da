#include "game/play/battle/FightUtil.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/EntityModule.h"

namespace halcyon {

namespace {

/// The own player, unless it is the entity itself.
const GameEntity* MasterFacing(const GameEntity& entity) {
    return Entities().IsMaster(entity) ? nullptr : Entities().GetMaster();
}

}  // namespace

bool FightUtil::IsFriendlyForces(GameEntity& entity) {
    const GameEntity* master = MasterFacing(entity);
    return master && entity.forceId == master->forceId;
}

bool FightUtil::IsEnemy(GameEntity& entity) {
    const GameEntity* master = MasterFacing(entity);
    return master && entity.forceId > 0 && entity.forceId != master->forceId;
}

bool FightUtil::IsForceRelation(int myCamp, int targetCamp) {
    return myCamp > 0 && targetCamp > 0 && myCamp != targetCamp;
}

HALCYON_DESCRIBE(FightUtil) {
    type.Method("IsFriendlyForces", &FightUtil::IsFriendlyForces)
        .Method("IsEnemy", &FightUtil::IsEnemy)
        .Method("IsForceRelation", &FightUtil::IsForceRelation);
}

}  // namespace halcyon
