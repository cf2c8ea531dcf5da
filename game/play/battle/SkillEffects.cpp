/*
 * Decides whether an effect is shown and how it is loaded, depending on whose it is.
 */
#include "game/play/battle/SkillEffects.h"

#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/settings/SettingFacade.h"

namespace halcyon {

// An owner that is no RoleEntity, and the own player, pass whatever the setting says; other
// players and null depend on it.
bool ShowsEffectsOf(GameEntity* owner) {
    if (owner && (!owner->As<RoleEntity>() || Entities().IsMaster(*owner))) return true;
    return SettingFacade::Get<&SettingModule::OtherPlayerEffectState>();
}

Ptr<XEffect> CreateEffectOf(GameEntity* cause, const std::string& path, bool autoDestroy) {
    return cause && Entities().IsMaster(*cause) ? EffectResFacade::CreateEffectSync(path, autoDestroy)
                                                : EffectResFacade::CreateEffectAsync(path, autoDestroy);
}

}  // namespace halcyon
