/*
 * Implements four kinds of scene object that the server shows: collectables, objects of common
 * state, protected buildings and railways. They share one path: initWithSummary hands the object
 * id to setDynamicObjectId, which binds the config row and sets the components by it through the
 * kind's initComponentConfig. Only then is live data from the summary laid over that, where the
 * kind has any. Objects of common state and railways can take later summaries through
 * updateWithSummary without binding the row again.
 */
#include "game/play/kinds/ServerObjects.h"

#include "api/client/scene_aoi.pb.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/BeingInteractedComponent.h"
#include "game/play/parts/CollectionComponent.h"
#include "game/play/parts/DynamicInteractableComponent.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/play/presentation/StateDisplays.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/NpcTitles.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/InteractiveModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

const int CollectionEntity::kEntityType = GameEntityType::CollectionEntity;
const int CommonStateNPCEntity::kEntityType = GameEntityType::CommonStateNpcEntity;

// ---- Collectables -----------------------------------------------------------------------------------------

void CollectionEntity::OnInitComponents() {
    // Each kind in this file lists all its own components and does not call the base's
    // OnInitComponents, so a component added to DynamicEntity does not appear here by itself.
    Add<CollectionDisplayComponent>();
    Add<ActorStateComponent>();
    Add<RangeTriggerComponent>();
    Add<DynamicInteractableComponent>();
    Add<NpcTitleComponent>();
    Add<CollectionComponent>();
    Add<NpcStateComponent>();
    Add<HeadUIComponent>();
    Add<BeingInteractedComponent>();
}

void CollectionEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    Get<CollectionDisplayComponent>()->SetObjectShowId(row.ShowId);
    InitRangeTrigger(row);
    Get<NpcTitleComponent>()->UpdateObjectShowId(row.ShowId);
    // The dig id is the parameter of the row's first WildDig answer. A row without one leaves the
    // component's id untouched.
    if (const auto dig = FindAnswer(Answer::WildDig)) Get<CollectionComponent>()->SetWildDigId(*dig);
    // The kinds here that have an ActorStateComponent begin idle. CommonStateNPCEntity and
    // RailwayNpcEntity have none, so they set no such state.
    ChangeState(EntityStateName::IdleState);
}

void CollectionEntity::initWithSummary(const api::scene::AOIWildDigSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    // This comes after the row is bound, because binding may give the same component its dig id.
    Get<CollectionComponent>()->SetData(summary);
}

// Acts only for a row marked IsDelayDisappear, and then lets the display delay the removal.
// Without a row or the mark it does nothing, so the caller need not check first.
void CollectionEntity::PrepareToRemove() {
    if (GetRow() && GetRow()->IsDelayDisappear) Get<CollectionDisplayComponent>()->DelayToRemove();
}

// ---- Objects of common state ------------------------------------------------------------------------------

void CommonStateNPCEntity::OnInitComponents() {
    Add<CommonStateDisplayComponent>();
    Add<DynamicInteractableComponent>();
    Add<RangeTriggerComponent>();
    Add<AudioComponent>();
    Add<NpcStateComponent>();
    Add<BeingInteractedComponent>();
}

void CommonStateNPCEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    Get<CommonStateDisplayComponent>()->SetObjectShowId(row.ShowId);
    InitRangeTrigger(row);
}

void CommonStateNPCEntity::initWithSummary(const api::scene::AOICommonStateSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    // The state must follow the row: binding sets the range from the row, and a state of 1 or more
    // then has to take it away again.
    updateWithSummary(summary);
}

void CommonStateNPCEntity::updateWithSummary(const api::scene::AOICommonStateSummary& summary) {
    int state = summary.state();
    // States per player, if there are any, take precedence over the shared one. With a shared
    // state of 0 and an entry of 1 for player 100, that player sees 1. Player 200, who has no
    // entry, returns here and keeps the state and range from before, not the shared 0. The shared
    // state counts only when the map is empty.
    if (const auto& ofPlayers = summary.player_state(); !ofPlayers.empty()) {
        const auto own = ofPlayers.find(Entities().GetMasterId());
        if (own == ofPlayers.end()) return;
        state = own->second;
    }
    Get<NpcStateComponent>()->SetState(state);
    upDateRangeTrigger(state);
}

// A state of 1 or more ends the offer to interact; below 1 the range stays as it is. The offer is
// withdrawn explicitly, for a player who already stands inside, and the zero range then keeps the
// trigger from reaching out. Without an InteractiveModule only the range changes.
void CommonStateNPCEntity::upDateRangeTrigger(int state) {
    if (state < 1) return;
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerLeave(*this);
    Get<RangeTriggerComponent>()->SetRange(0, 0);
}

// ---- Protected buildings ----------------------------------------------------------------------------------

void BuildingNpcEntity::OnInitComponents() {
    Add<BuildingNpcDisplayComponent>();
    Add<NpcStateComponent>();
    Add<BuildingNpcTitleComponent>();
    Add<HeadUIComponent>();
    Add<RangeTriggerComponent>();
    Add<DynamicInteractableComponent>();
    Add<ActorStateComponent>();
    Add<BeingInteractedComponent>();
}

void BuildingNpcEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    Get<BuildingNpcDisplayComponent>()->SetObjectShowId(row.ShowId);
    // Buildings take both radii straight from the row, where collectables and objects of common
    // state go through InitRangeTrigger.
    Get<RangeTriggerComponent>()->SetRange(row.BehaviorRadius, row.AnswerRadius);
    ChangeState(EntityStateName::IdleState);
}

// Only the object id is read from the summary here; the rest of the setup comes from the row.
void BuildingNpcEntity::initWithSummary(const api::scene::AOIProtectedBuildingSummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
}

// ---- Railways ---------------------------------------------------------------------------------------------

void RailwayNpcEntity::OnInitComponents() {
    // A railway has neither a range trigger nor a DynamicInteractableComponent, so its
    // initComponentConfig has only the look to set.
    Add<CommonStateDisplayComponent>();
    Add<NpcStateComponent>();
    Add<BeingInteractedComponent>();
}

void RailwayNpcEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    Get<CommonStateDisplayComponent>()->SetObjectShowId(row.ShowId);
}

void RailwayNpcEntity::initWithSummary(const api::scene::AOIRailwaySummary& summary) {
    setDynamicObjectId(summary.dynamic_object_id());
    updateWithSummary(summary);
}

// The state goes straight to the display, unlike in CommonStateNPCEntity, which hands it to
// NpcStateComponent. There are no states per player here, so everyone is given the same one.
void RailwayNpcEntity::updateWithSummary(const api::scene::AOIRailwaySummary& summary) {
    Get<CommonStateDisplayComponent>()->SetObjectState(summary.state());
}

HALCYON_DESCRIBE(CollectionEntity) {
    type.Factory(&MakeEntity<CollectionEntity>)
        .Method("initWithSummary", &CollectionEntity::initWithSummary)
        .Method("PrepareToRemove", &CollectionEntity::PrepareToRemove);
}

// upDateRangeTrigger can also be called by name on its own; it then changes the offer and the
// range but leaves the state in NpcStateComponent alone.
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
