#include "game/play/kinds/ServerObjects.h"

#include "api/client/scene_aoi.pb.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/BeingInteractedComponent.h"
#include "game/play/entity/CollectionComponent.h"
#include "game/play/entity/DynamicInteractableComponent.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/NpcStateComponent.h"
#include "game/play/entity/RangeTriggerComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/presentation/StateDisplays.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/NpcTitles.h"
#include "game/play/world/InteractiveModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

// ---- Collectables -----------------------------------------------------------------------------------------

void CollectionEntity::OnInitComponents() {
    m_DisplayComponent = Add<CollectionDisplayComponent>(ComponentDefine::DisplayComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    m_RangeTriggerComponent = Add<RangeTriggerComponent>(ComponentDefine::RangeTriggerComponent);
    Add<DynamicInteractableComponent>(ComponentDefine::DynamicInteractableComponent);
    m_TitleComponent = Add<NpcTitleComponent>(ComponentDefine::TitleComponent);
    m_CollectionComponent = Add<CollectionComponent>(ComponentDefine::CollectionComponent);
    Add<NpcStateComponent>(ComponentDefine::NpcStateComponent);
    m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    Add<BeingInteractedComponent>(ComponentDefine::BeingInteractedComponent);
}

void CollectionEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    static_cast<CollectionDisplayComponent*>(m_DisplayComponent)->SetObjectShowId(row.ShowId);
    InitRangeTrigger(row);
    static_cast<NpcTitleComponent*>(m_TitleComponent)->UpdateObjectShowId(row.ShowId);
    if (const auto dig = FindAnswer(Answer::WildDig)) m_CollectionComponent->SetWildDigId(*dig);
    ChangeState(EntityStateName::IdleState);
}

void CollectionEntity::initWithSummary(const api::scene::AOIWildDigSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    m_CollectionComponent->SetData(summary);
}

void CollectionEntity::PrepareToRemove() {
    if (GetRow() && GetRow()->IsDelayDisappear)
        static_cast<CollectionDisplayComponent*>(m_DisplayComponent)->DelayToRemove();
}

// ---- Objects of common state ------------------------------------------------------------------------------

void CommonStateNPCEntity::OnInitComponents() {
    m_DisplayComponent = Add<CommonStateDisplayComponent>(ComponentDefine::DisplayComponent);
    Add<DynamicInteractableComponent>(ComponentDefine::DynamicInteractableComponent);
    m_RangeTriggerComponent = Add<RangeTriggerComponent>(ComponentDefine::RangeTriggerComponent);
    m_AudioComponent = Add<AudioComponent>(ComponentDefine::AudioComponent);
    m_NpcStateComponent = Add<NpcStateComponent>(ComponentDefine::NpcStateComponent);
    Add<BeingInteractedComponent>(ComponentDefine::BeingInteractedComponent);
}

void CommonStateNPCEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    static_cast<CommonStateDisplayComponent*>(m_DisplayComponent)->SetObjectShowId(row.ShowId);
    InitRangeTrigger(row);
}

void CommonStateNPCEntity::initWithSummary(const api::scene::AOICommonStateSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    updateWithSummary(summary);
}

void CommonStateNPCEntity::updateWithSummary(const api::scene::AOICommonStateSummary& summary) {
    int state = summary.state();
    if (const auto& ofPlayers = summary.player_state(); !ofPlayers.empty()) {
        const auto own = ofPlayers.find(Entities().GetMasterId());
        if (own == ofPlayers.end()) return;
        state = own->second;
    }
    m_NpcStateComponent->SetState(state);
    upDateRangeTrigger(state);
}

void CommonStateNPCEntity::upDateRangeTrigger(int state) {
    if (state < 1) return;
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerLeave(*this);
    m_RangeTriggerComponent->SetRange(0, 0);
}

// ---- Protected buildings ----------------------------------------------------------------------------------

void BuildingNpcEntity::OnInitComponents() {
    m_DisplayComponent = Add<BuildingNpcDisplayComponent>(ComponentDefine::DisplayComponent);
    Add<NpcStateComponent>(ComponentDefine::NpcStateComponent);
    m_TitleComponent = Add<BuildingNpcTitleComponent>(ComponentDefine::TitleComponent);
    m_HeadUIComponent = Add<HeadUIComponent>(ComponentDefine::HeadUIComponent);
    m_RangeTriggerComponent = Add<RangeTriggerComponent>(ComponentDefine::RangeTriggerComponent);
    Add<DynamicInteractableComponent>(ComponentDefine::DynamicInteractableComponent);
    m_StateComponent = Add<ActorStateComponent>(ComponentDefine::ActorStateComponent);
    Add<BeingInteractedComponent>(ComponentDefine::BeingInteractedComponent);
}

void BuildingNpcEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    static_cast<BuildingNpcDisplayComponent*>(m_DisplayComponent)->SetObjectShowId(row.ShowId);
    m_RangeTriggerComponent->SetRange(row.BehaviorRadius, row.AnswerRadius);
    ChangeState(EntityStateName::IdleState);
}

void BuildingNpcEntity::initWithSummary(const api::scene::AOIProtectedBuildingSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
}

// ---- Railways ---------------------------------------------------------------------------------------------

void RailwayNpcEntity::OnInitComponents() {
    m_DisplayComponent = Add<CommonStateDisplayComponent>(ComponentDefine::DisplayComponent);
    Add<NpcStateComponent>(ComponentDefine::NpcStateComponent);
    Add<BeingInteractedComponent>(ComponentDefine::BeingInteractedComponent);
}

void RailwayNpcEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    static_cast<CommonStateDisplayComponent*>(m_DisplayComponent)->SetObjectShowId(row.ShowId);
}

void RailwayNpcEntity::initWithSummary(const api::scene::AOIRailwaySummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    updateWithSummary(summary);
}

void RailwayNpcEntity::updateWithSummary(const api::scene::AOIRailwaySummary& summary) {
    static_cast<CommonStateDisplayComponent*>(m_DisplayComponent)->SetObjectState(summary.state());
}

HALCYON_DESCRIBE(CollectionEntity) {
    type.Factory(&MakeEntity<CollectionEntity>)
        .Method("initWithSummary", &CollectionEntity::initWithSummary)
        .Method("PrepareToRemove", &CollectionEntity::PrepareToRemove);
}

HALCYON_DESCRIBE(CommonStateNPCEntity) {
    type.Factory(&MakeEntity<CommonStateNPCEntity>)
        .Method("initWithSummary", &CommonStateNPCEntity::initWithSummary)
        .Method("updateWithSummary", &CommonStateNPCEntity::updateWithSummary)
        .Method("upDateRangeTrigger", &CommonStateNPCEntity::upDateRangeTrigger);
}

HALCYON_DESCRIBE(BuildingNpcEntity) {
    type.Factory(&MakeEntity<BuildingNpcEntity>)
        .Method("initWithSummary", &BuildingNpcEntity::initWithSummary);
}

HALCYON_DESCRIBE(RailwayNpcEntity) {
    type.Factory(&MakeEntity<RailwayNpcEntity>)
        .Method("initWithSummary", &RailwayNpcEntity::initWithSummary)
        .Method("updateWithSummary", &RailwayNpcEntity::updateWithSummary);
}

}  // namespace halcyon
