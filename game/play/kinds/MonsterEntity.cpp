/*
 * Sets up a monster from a server summary and its FightObjectCTable row. The summary supplies
 * level and the player who is catching it, while the row's object type and petId decide which of
 * the components added at assembly stay switched on. The getters read the bound row afterwards, so
 * they give fallbacks until initMonsterSummary has found one.
 */
#include "game/play/kinds/MonsterEntity.h"

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/entity/MonsterType.h"
#include "game/play/fx/ActionAudioComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/presentation/MonsterDisplayComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "scripted/messages/ConvertMessage.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

const int MonsterEntity::kEntityType = GameEntityType::MonsterEntity;

void MonsterEntity::OnInitComponents() {
    Add<MonsterDisplayComponent>();
    Add<ActorStateComponent>();
    // initMonsterSummary reaches this component through its base, as Get<TitleComponent>().
    Add<MonsterTitleComponent>();
    Add<ActorSkillComponent>();
    Add<AudioComponent>();
    Add<MonsterActionAudioComponent>();
    Add<BuffComponent>();
    Add<CapturePetComponent>();
}

void MonsterEntity::initMonsterSummary(const api::scene::AOINpcSummary& summary) {
    m_StaticId = summary.static_id();
    m_CVO = GetTable<FightObjectCTable>().getByID(m_StaticId);
    m_capturePetRoleId = summary.pet_catching_role_id();
    m_capturePetRoleName = summary.pet_catching_role_name();
    m_BaseLevel = int(summary.level());
    // Everything below depends on the row, so a missing one stops the setup before any component
    // is touched. The summary's fields are stored by then.
    const FightObjectCVO& row = Need(m_CVO, "the monster's row");

    Get<MonsterDisplayComponent>()->initDisplay();
    // Scene objects and tower objects carry no title. Tower objects lose their buffs as well, a
    // few lines below, while scene objects keep them.
    if (row.ObjectType == MonsterType::SceneObject || row.ObjectType == MonsterType::TowerObject)
        Get<TitleComponent>()->SetEnabled(false);
    else
        Get<TitleComponent>()->UpdateInfo();
    if (auto* sounds = Get<MonsterActionAudioComponent>()) sounds->InitWithMonsterConfig(&row);
    if (row.ObjectType == MonsterType::TowerObject) Get<BuffComponent>()->SetEnabled(false);
    // A petId of -1 means that the monster cannot be caught. Any other value, 0 included, sets up
    // catching, and it does so by the monster's own static id, not by the petId.
    if (CapturePetComponent* capture = Get<CapturePetComponent>())
        row.petId == -1 ? capture->SetEnabled(false) : capture->InitWithMonsterStaticID(m_StaticId);
    ChangeState(EntityStateName::IdleState);
}

std::string MonsterEntity::GetName() const {
    // An escort stays nameless even when its row has an ObjectName.
    if (!m_CVO || m_CVO->ObjectType == MonsterType::Escort || TableUtil::isEmptyString(m_CVO->ObjectName))
        return {};
    return LangFacade::GetLang(m_CVO->ObjectName);
}

int MonsterEntity::GetObjectType() const {
    return m_CVO ? m_CVO->ObjectType : 0;
}
int MonsterEntity::GetGroupId() const {
    return m_CVO ? m_CVO->GroupId : 0;
}
// The test goes by the numeric order of MonsterType, both ends included, so a type numbered
// between Mini and Boss counts as a boss too.
bool MonsterEntity::IsBoss() const {
    return GetObjectType() >= MonsterType::Mini && GetObjectType() <= MonsterType::Boss;
}

// Only the display is told; this call does not itself release or unregister the entity.
void MonsterEntity::CapturingSuccessToRemove() {
    Get<MonsterDisplayComponent>()->CapturingSuccess();
}

HALCYON_DESCRIBE(MonsterEntity) {
    type.Factory(&MakeEntity<MonsterEntity>)
        .Method("initMonsterSummary", &MonsterEntity::initMonsterSummary)
        .Method("GetObjectType", &MonsterEntity::GetObjectType)
        .Method("GetGroupId", &MonsterEntity::GetGroupId)
        .Method("IsCapturing", &MonsterEntity::IsCapturing)
        .Method("GetCapturingRoleName", &MonsterEntity::GetCapturingRoleName)
        .Method("CapturingSuccessToRemove", &MonsterEntity::CapturingSuccessToRemove)
        .Property("capturePetComponent", &MonsterEntity::Get<CapturePetComponent>);
}

}  // namespace halcyon
