/*
 * Brings a fighting pet to life from a server summary and keeps its level, title and interaction
 * in step with later ones. The first summary binds the config row and the look, then runs through
 * the same update that can be called alone afterwards. The update ends in ChangeInteract, which
 * turns an interaction id and a target into an actor state, or leaves that state.
 */
#include "game/play/kinds/FightPetEntity.h"

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/InteractiveData.h"
#include "game/play/parts/states/InteractStates.h"
#include "game/play/presentation/PetDisplayComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "scripted/messages/ConvertMessage.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

const int FightPetEntity::kEntityType = GameEntityType::FightPetEntity;

void FightPetEntity::OnInitComponents() {
    Add<PetDisplayComponent>();
    Add<ActorStateComponent>();
    Add<ActorSkillComponent>();
    Add<BuffComponent>();
    Add<PetTitleComponent>();
}

void FightPetEntity::initWithSummary(const api::scene::AOIPetSummary& summary) {
    m_StaticId = summary.static_id();
    m_MasterId = summary.master_id();
    m_MasterName = summary.master_name();
    m_BaseLevel = summary.level();
    m_PetCVO = GetTable<PetCTable>().getByID(m_StaticId);
    Need(m_PetCVO, "the pet's row");
    Get<PetDisplayComponent>()->InitDisplay(m_StaticId);
    // The state has to be set before the update, because ChangeInteract asks the state component
    // whether the pet is idle.
    ChangeState(EntityStateName::IdleState);
    updateWithSummary(summary);
}

void FightPetEntity::updateWithSummary(const api::scene::AOIPetSummary& summary) {
    m_BaseLevel = summary.level();
    Get<TitleComponent>()->UpdateInfo();
    ChangeInteract(summary.interactid(), EntityId(summary.interacttargetid()));
}

void FightPetEntity::ChangeInteract(int interactId, EntityId targetId) {
    const bool isKnown = interactId == m_InteractId && targetId == m_InteractTargetId;
    // Repeating the same pair must not restart running work with a new startTime. With id 7 on
    // target 50, a second 7 and 50 returns here while the pet is busy, but starts the work again
    // once it is idle.
    if (isKnown && !Get<ActorStateComponent>()->IsIdle()) return;
    m_InteractId = interactId;
    m_InteractTargetId = targetId;
    // The ended id is already stored by now, so after 7, 0 the next 7 counts as new work and is
    // not held back by the check above.
    if (interactId < 1) return Leave<PetInteractState>(*this);
    const Ptr<InteractiveData> data = Make<InteractiveData>();
    data->interactId = interactId;
    data->targetId = targetId;
    // The work counts from the server time at which this call runs; the summary's interaction
    // fields passed in here are only the id and the target.
    data->startTime = TimeUtil::GetServerTms();
    data->interactEntityId = GetId();
    ChangeState(EntityStateName::PetInteractState, data);
}

std::string FightPetEntity::GetName() const {
    return !m_PetCVO || TableUtil::isEmptyString(m_PetCVO->name) ? std::string()
                                                                 : LangFacade::GetLang(m_PetCVO->name);
}

HALCYON_DESCRIBE(FightPetEntity) {
    type.Factory(&MakeEntity<FightPetEntity>)
        .Method("initWithSummary", &FightPetEntity::initWithSummary)
        .Method("updateWithSummary", &FightPetEntity::updateWithSummary)
        .Method("ChangeInteract", &FightPetEntity::ChangeInteract);
}

}  // namespace halcyon
