/*
 * Chooses which entity the own player can deal with, and keeps the record of the interaction that
 * runs. Entities come into m_TriggerList by TriggerEnter and go by TriggerLeave; each change, each
 * step of the player and his death or revival lead to UpdateCurrentTrigger, which chooses one and
 * hands it to TriggerEntity to be announced. StartInteract fills the shared m_InteractiveData and
 * freezes that choice, as an interactId above 0 means that one runs. CompleteInteract and
 * InterruptInteract set it back to 0 and choose again.
 */
#include "game/play/world/InteractiveModule.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/entity/Ground.h"
#include "game/play/kinds/SceneDynamicObjectType.h"
#include "game/play/kinds/ServerObjects.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/BeingInteractedComponent.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/play/parts/states/InteractStates.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/IPlotPlayer.h"
#include "game/play/world/SelectorModule.h"

namespace halcyon {

namespace {

// A portal whose row has no AnswerFunction does not count as one here, and so competes by distance
// like the rest.
bool IsPortal(GameEntity& entity) {
    const DynamicEntity* object = entity.As<DynamicEntity>();
    const SceneDynamicObjectCVO* row = object ? object->GetRow() : nullptr;
    return row && row->Type == SceneDynamicObjectType::Portal && !row->AnswerFunction.empty();
}

}  // namespace

InteractiveModule::InteractiveModule() = default;
InteractiveModule::~InteractiveModule() = default;

void InteractiveModule::OnInit() {
    Listen(GlobalEventDefine::OnMasterMoving, {this, &InteractiveModule::OnMasterMoving});
    for (const int event : {GlobalEventDefine::On_Master_Die, GlobalEventDefine::On_Master_Revive})
        Listen(event, {this, &InteractiveModule::OnLifeChange});
}

// The trigger is dropped directly, not through TriggerEntity, so the selection is left as it is
// and the event goes out even if there was no trigger.
void InteractiveModule::Clear() {
    m_TriggerList.clear();
    m_CurrentTrigger = nullptr;
    LeaveTarget();
    m_InteractiveData->interactId = 0;
    dispatchEvent(InteractiveEventDefine::On_Entity_Interactive);
}

// ---- The current trigger ----------------------------------------------------------------------------------

void InteractiveModule::TriggerEnter(GameEntity& entity) {
    // An entity that enters twice keeps its first place, which decides between portals and between
    // equal distances.
    const Ref<GameEntity> entered(&entity);
    if (std::ranges::find(m_TriggerList, entered) == m_TriggerList.end()) m_TriggerList.push_back(entered);
    UpdateCurrentTrigger();
}

void InteractiveModule::TriggerLeave(GameEntity& entity) {
    // Entries whose entity no longer exists are swept out along with the one that leaves.
    std::erase_if(m_TriggerList, [&](const Ref<GameEntity>& other) { return !other || other == &entity; });
    UpdateCurrentTrigger();
}

void InteractiveModule::OnMasterMoving(const Value&) {
    if (const GameEntity* master = Entities().GetMaster()) Leave<ActingState>(*master);
    UpdateCurrentTrigger();
}

void InteractiveModule::UpdateCurrentTrigger() {
    const GameEntity* master = Entities().GetLastMaster();
    // This check keeps the trigger fixed during an interaction; whoever ends one must set
    // interactId to 0 before calling here.
    if (IsInteract() || !master) return;
    const bool isBusy = IsDead(*master) || Errand::Present().IsUnderWay() || IPlotPlayer::IsAnyPlaying();
    // Being busy passes null on, so a trigger that was offered before is withdrawn and its end
    // announced.
    TriggerEntity(isBusy ? nullptr : ChooseTrigger(*master));
}

/// The first portal, else the first of the nearest.
GameEntity* InteractiveModule::ChooseTrigger(const GameEntity& master) const {
    GameEntity* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (const Ref<GameEntity>& trigger : m_TriggerList) {
        GameEntity* entity = trigger.Get();
        if (!entity || entity->IsRelease()) continue;
        // Returns at once, however far the portal is and whatever was nearest so far.
        if (IsPortal(*entity)) return entity;
        const RangeTriggerComponent* range = entity->Get<RangeTriggerComponent>();
        const Vector3 center = range ? range->GetTriggerPos() : entity->GetDisplayPosition();
        // Squares are enough to compare. At distances 3, 2 and 2 the values are 9, 4 and 4: the
        // second entity wins, and the third does not replace it because 4 is not less than 4.
        if (const float distance = SquaredDistance(center, master.GetDisplayPosition()); distance < least)
            least = distance, nearest = entity;
    }
    return nearest;
}

void InteractiveModule::TriggerEntity(GameEntity* entity) {
    // The choice is made anew with every move, so without this check the event would be raised
    // over and over for the same entity.
    if (entity == GetCurrentTrigger()) return;
    // A collection entity is also selected. When the trigger changes to anything else, the
    // selection is cleared only if it is still the old trigger, so a different selection stays.
    // This must run before m_CurrentTrigger is overwritten.
    if (const Ptr<SelectorModule> selector = Module<SelectorModule>()) {
        if (entity && entity->As<CollectionEntity>())
            selector->SetSelectedEntity(entity);
        else if (m_CurrentTrigger && selector->GetSelectedEntity() == GetCurrentTrigger())
            selector->Clear();
    }
    m_CurrentTrigger = Ptr<GameEntity>(entity);
    dispatchEvent(InteractiveEventDefine::On_Entity_Interactive, entity);
}

void InteractiveModule::ReTriggerEntity() {
    // TriggerEntity is silent about an entity that is current already, so the event is raised here
    // directly.
    if (m_CurrentTrigger)
        dispatchEvent(InteractiveEventDefine::On_Entity_Interactive, GetCurrentTrigger());
    else
        UpdateCurrentTrigger();
}

// ---- The interaction --------------------------------------------------------------------------------------

void InteractiveModule::StartInteract(int interactId, EntityId targetId, std::uint64_t startTime,
                                      std::uint64_t endTime) {
    const DeviceInteractCVO* row = GetTable<DeviceInteractCTable>().getByID(interactId);
    GameEntity* master = Entities().GetMaster();
    if (!row || !master || IsDead(*master)) return;

    // Every summary of the player repeats a running interaction. The target counts the player once, or it
    // would never come to rest.
    auto* target = FindComponent<BeingInteractedComponent>(targetId);
    // Comes before the record is overwritten, because LeaveTarget tells the old target the
    // interactEntityId that is stored there.
    if (m_Target.Get() != target) LeaveTarget();

    // Set past TriggerEntity: the interaction decides the trigger now, with no
    // On_Entity_Interactive and no change of selection.
    if (!m_CurrentTrigger || m_CurrentTrigger->IsRelease() || m_CurrentTrigger->GetId() != targetId)
        m_CurrentTrigger = Ptr<GameEntity>(Entities().GetEntity(targetId));
    InteractiveData& data = *m_InteractiveData;
    data.interactId = interactId;
    data.targetId = targetId;
    data.startTime = startTime;
    data.endTime = endTime;
    data.interactEntityId = master->GetId();

    if (!row->CanMove) master->Get<MasterMoveComponent>()->StopMove(false);
    // The player's own component hears of every repeat, the target below only of the first.
    if (auto* actor = master->Get<ActorInteractableComponent>()) actor->StartInteract(data);
    if (target && m_Target.Get() != target) {
        m_Target = target;
        target->StartInteract(data);
    }
    dispatchEvent(InteractiveEventDefine::On_Interact_Start, GetCurrentTrigger());
}

void InteractiveModule::CompleteInteract() {
    if (!IsInteract()) return;
    // Raised first, while GetInteractId and the current trigger still answer for the interaction
    // that ends.
    dispatchEvent(InteractiveEventDefine::On_Interact_Complete, GetCurrentTrigger());
    LeaveTarget();
    m_InteractiveData->interactId = 0;
    UpdateCurrentTrigger();
}

void InteractiveModule::InterruptInteract() {
    if (!IsInteract()) return;
    dispatchEvent(InteractiveEventDefine::On_Interrupt_Interact);
    // Must be 0 before UpdateCurrentTrigger, which otherwise returns without choosing.
    m_InteractiveData->interactId = 0;
    LeaveTarget();
    UpdateCurrentTrigger();
}

void InteractiveModule::LeaveTarget() {
    // m_Target is emptied before the call, so coming back in here from StopInteract does not count
    // the player out twice. A target that is gone already is skipped.
    if (const Ref target = std::exchange(m_Target, nullptr))
        target.Get()->StopInteract(m_InteractiveData->interactEntityId);
}

bool InteractiveModule::IsStopByServer() const {
    const auto* actor = FindComponent<ActorInteractableComponent>(Entities().GetLastMaster());
    return actor && actor->IsStopByServer();
}

HALCYON_DESCRIBE(InteractiveModule) {
    using Self = InteractiveModule;
    type.Constructor<>()
        .Method("TriggerEnter", &Self::TriggerEnter)
        .Method("TriggerLeave", &Self::TriggerLeave)
        .Method("TriggerEntity", &Self::TriggerEntity)
        .Method("ReTriggerEntity", &Self::ReTriggerEntity)
        .Method("GetCurrentTrigger", &Self::GetCurrentTrigger)
        .Method("StartInteract", &Self::StartInteract)
        .Method("CompleteInteract", &Self::CompleteInteract)
        .Method("InterruptInteract", &Self::InterruptInteract)
        .Method("IsInteract", &Self::IsInteract)
        .Method("GetInteractId", &Self::GetInteractId)
        .Method("IsStopByServer", &Self::IsStopByServer)
        .Method("Clear", &Self::Clear);
}

}  // namespace halcyon
