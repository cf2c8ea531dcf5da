/*
 * Creates the effect and the sound of a table row when the object is to be loaded, and turns the
 * effect the way the entity faces.
 */
#include "game/play/presentation/TriggerDisplayComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/XEffect.h"

namespace halcyon {

void TriggerDisplayComponent::SetAddShowId(int addShowId) {
    m_Row = GetTable<SkillAddShowCTable>().getByID(addShowId);
    UpdateVisible();
}

void TriggerDisplayComponent::LoadAvatarObject() {
    // SetAddShowId must have found a row first; without one nothing is created and the load is not
    // marked as done.
    if (!m_Row) return;
    m_IsAvatarLoad = true;
    CreateEffect("Effect/SkillEffect/");
    if (XEffect* effect = GetEffect()) effect->SetDirection(GetEntity().GetForward());
    m_Sound.Play(GetEntity(), m_Row->audioContinuou);
}

HALCYON_DESCRIBE(TriggerDisplayComponent) {
    type.Constructor<GameEntity&>().Method("SetAddShowId", &TriggerDisplayComponent::SetAddShowId);
}

}  // namespace halcyon
