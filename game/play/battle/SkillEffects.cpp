#include "game/play/battle/SkillEffects.h"

#include "game/play/fx/EffectResFacade.h"
#include "game/play/parts/EntityAPI.h"

namespace halcyon {

Ptr<XEffect> CreateEffectOf(GameEntity* cause, const std::string& path, bool autoDestroy) {
    return EntityAPI::IsMaster(cause) ? EffectResFacade::CreateEffectSync(path, autoDestroy)
                                      : EffectResFacade::CreateEffectAsync(path, autoDestroy);
}

}  // namespace halcyon
