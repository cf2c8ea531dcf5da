/*
 * Takes a player's identity and look from a server summary, and marks a rise in level with an
 * effect and a sound. Only UpdateBaseLevel does the marking; a level that comes with a summary is
 * stored silently.
 */
#include "game/play/kinds/RoleEntity.h"

#include <utility>

#include "api/client/scene_aoi.pb.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/audio/AudioFacade.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

const int RoleEntity::kEntityType = GameEntityType::RoleEntity;

void RoleEntity::initRoleSummary(const api::scene::AOIRoleSummary& summary) {
    // The exchange stores the new job and yields the old one, so both are compared in one step:
    // job 2 followed by 3 gives false, 3 followed by 3 gives true.
    const bool isSameJob = std::exchange(jobId, summary.jobid()) == summary.jobid();
    m_Name = summary.name();
    m_BaseLevel = summary.level();
    teamId = summary.teamid();
    m_Sex = summary.gender();
    Appear(summary.replacementid(), summary.playermodel(), m_Sex, isSameJob);
}

void RoleEntity::UpdateBaseLevel(int level) {
    // A level of 0 means none is known yet, so going from 0 to 30 is silent, 30 to 31 is shown,
    // and 31 to 30 is only stored. A hidden player gets no effect either.
    if (m_BaseLevel > 0 && m_BaseLevel < level && Get<DisplayComponent>()->IsShow()) {
        EffectResFacade::CreateEffectOn(*this, "Effect/CommonEffect/VFX_baseLevelUp.prefab", true);
        AudioFacade::PlaySoundAtPosition("systemAudio_000025", GetDisplayPosition());
    }
    m_BaseLevel = level;
}

// UpdateBaseLevel is virtual, so a call through this pointer on a PlayerRoleEntity lands in its
// override, which only stores the level.
HALCYON_DESCRIBE(RoleEntity) {
    type.Factory(&MakeEntity<RoleEntity>)
        .Method("initRoleSummary", &RoleEntity::initRoleSummary)
        .Method("UpdateBaseLevel", &RoleEntity::UpdateBaseLevel)
        .Method("GetSex", &RoleEntity::GetSex);
}

}  // namespace halcyon
