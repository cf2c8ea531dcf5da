/*
 * Holds an entity's states and carries out the switches between them, with a queue for states that
 * are to follow and a separate RunFState for the display of running. Switches end up in one
 * machine, which makes the states of the table at need, refuses what a dead entity may not enter,
 * and wakes the component. The component then ticks for as long as the machine needs updates, and
 * rests until a switch wakes it again. The queue and the RunFState are made only when they are
 * first needed.
 */
#include "game/play/parts/ActorStateComponent.h"

#include "engine/object/ClassBuilder.h"
#include "framework/state/StateQueue.h"
#include "game/play/battle/SkillStages.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/parts/states/InteractStates.h"
#include "game/play/parts/states/RunFState.h"

namespace halcyon {

namespace {

// Lets one table serve both sorts of state. A state that can be made without arguments is made so,
// even if it could also take an owner.
template <class State>
Ptr<BaseState> Create(GameEntity& owner) {
    if constexpr (std::is_default_constructible_v<State>)
        return Make<State>();
    else
        return Make<State>(owner);
}

/// The states of every host. Most entities never enter most of them, so each is made at its first use.
constexpr struct {
    std::string_view name;
    Ptr<BaseState> (*create)(GameEntity& owner);
} kStates[] = {
    {EntityStateName::CastState, Create<CastStage>},
    {EntityStateName::ChannelState, Create<ChannelStage>},
    {EntityStateName::SingState, Create<SingStage>},
    {EntityStateName::FillState, Create<FillStage>},
    {EntityStateName::EmptyState, Create<EmptyState>},
    {EntityStateName::InteractState, Create<InteractState>},
    {EntityStateName::BeingInteractedState, Create<BeingInteractedState>},
    {EntityStateName::DeadState, Create<DeadState>},
    {EntityStateName::IdleState, Create<IdleState>},
    {EntityStateName::FishingState, Create<FishingState>},
    {EntityStateName::BuffAnimationState, Create<BuffAnimationState>},
    {EntityStateName::PetInteractState, Create<PetInteractState>},
};

/// Every switch comes through here, whoever asks: the host, its queue, a state or a script.
class EntityStates final : public StateMachine {
public:
    // The host owns this machine, which in turn refers to its host through a Ref that is tested at
    // each use.
    explicit EntityStates(ActorStateComponent& host) : m_Host(&host) {}

private:
    // Gives null for a name that is not in the table, and for a host that is gone or released; the
    // owner is fetched only after these tests.
    Ptr<BaseState> MakeState(std::string_view wanted) override {
        const ActorStateComponent* host = m_Host.Get();
        for (const auto& [name, create] : kStates)
            if (name == wanted && host && !host->IsRelease()) return create(host->GetEntity());
        return nullptr;
    }
    // DeadState is open to everybody, even with hit points left. Any other state depends on the
    // hit points at the moment of asking, so a revived entity may enter it again without further
    // steps. Without an owner nothing is refused.
    bool MayEnter(std::string_view name) const override {
        const GameEntity* owner = m_Host ? m_Host.Get()->FindEntity() : nullptr;
        return name == EntityStateName::DeadState || !owner || !owner->Get<HPComponent>()->IsDead();
    }
    // A resting component is not ticked, so without this a new state that needs updates would not
    // get them.
    void OnSwitch() override {
        if (ActorStateComponent* host = m_Host.Get()) host->Wake();
    }

    const Ref<ActorStateComponent> m_Host;
};

}  // namespace

ActorStateComponent::ActorStateComponent(GameEntity& entity)
    : StatePart(entity), m_StateMachine(Make<EntityStates>(*this)) {}

void ActorStateComponent::OnTick(float) {
    m_StateMachine->UpdateMachine();
    // Asked after the update, since the update may itself have changed what the machine needs.
    if (!m_StateMachine->NeedsUpdates()) Rest();
}

void ActorStateComponent::OnRelease() {
    // Emptied first, so that no waiting state is left to begin when the machine lets go of its
    // current one.
    ClearStateQueue();
    m_StateMachine->Release();
}

void ActorStateComponent::ChangeState(const std::string& name, const Value& parameter) {
    if (!IsRelease() && !GetEntity().IsRelease()) m_StateMachine->ChangeState(name, parameter);
}

StateQueue& ActorStateComponent::GetQueue() {
    // The queue works on the same machine, so queued states are held to the same rule for the dead
    // as direct switches.
    if (!m_StateQueue) m_StateQueue = Make<StateQueue>(m_StateMachine);
    return *m_StateQueue;
}
void ActorStateComponent::AddNextState(const std::string& name, const Value& parameter) {
    if (!IsRelease()) GetQueue().AddNextState(name, parameter);
}
void ActorStateComponent::GotoNextState() {
    GetQueue().GotoNextState();
}
void ActorStateComponent::ClearStateQueue() {
    // Does not go through GetQueue, which would make a queue just to empty it.
    if (m_StateQueue) m_StateQueue->Clear();
}

bool ActorStateComponent::IsIdle() const {
    return FindCurrent<IdleState>();
}
bool ActorStateComponent::IsDead() const {
    const GameEntity* entity = FindEntity();
    // The two signs can differ: hit points may be gone before DeadState is entered, and DeadState
    // may be entered with some left. While DeadState is being left only the hit points count.
    return (entity && entity->Get<HPComponent>()->IsDead()) || FindActive<DeadState>();
}
bool ActorStateComponent::IsInteractState() const {
    return FindCurrent<InteractState>() || FindCurrent<FishingState>() || FindCurrent<PetInteractState>();
}
bool ActorStateComponent::IsStateCanMove() const {
    // The interaction has the first word, so death is not looked at while an InteractState is
    // current.
    if (const auto* interaction = FindCurrent<InteractState>()) return interaction->CanMove();
    return !IsDead();
}

RunFState* ActorStateComponent::GetRunFState() {
    if (!m_RunFState) m_RunFState = Make<RunFState>(GetEntity());
    return m_RunFState.Get();
}
void ActorStateComponent::OnStartMove() {
    // Starting is refused to the dead and during a buff animation. Stopping has no such condition,
    // so a run that began earlier can still be ended.
    if (!IsDead() && !FindCurrent<BuffAnimationState>()) GetRunFState()->startMove();
}
void ActorStateComponent::OnEndMove() {
    GetRunFState()->stopMove();
}
void ActorStateComponent::OnUpdateMoveStatus() {
    // Goes by what MoveComponent says now, which also makes up for a start that was refused
    // earlier.
    GetEntity().Get<MoveComponent>()->IsMoving() ? OnStartMove() : OnEndMove();
}
void ActorStateComponent::SetRunBackwords(float directionX, float directionY) {
    GetRunFState()->SetRunBackwords(directionX, directionY);
}
void ActorStateComponent::stopBattleState() {
    GetRunFState()->stopBattleState();
}

HALCYON_DESCRIBE(ActorStateComponent) {
    using Self = ActorStateComponent;
    using Change = void (Self::*)(const std::string&, const Value&);
    // ChangeState also exists as a template, so the cast to Change is needed to pick the one that
    // takes a name.
    type.Constructor<GameEntity&>()
        .Property("m_StateMachine", &Self::GetStateMachine)
        .Property("runFState", &Self::GetRunFState)
        .Method("ChangeState", static_cast<Change>(&Self::ChangeState), nullptr)
        .Method("AddNextState", &Self::AddNextState, nullptr)
        .Method("GotoNextState", &Self::GotoNextState)
        .Method("ClearStateQueue", &Self::ClearStateQueue)
        .Method("GetCurrentState", &Self::GetCurrentState)
        .Method("IsIdle", &Self::IsIdle)
        .Method("IsDead", &Self::IsDead)
        .Method("IsInteractState", &Self::IsInteractState)
        .Method("IsStateCanMove", &Self::IsStateCanMove)
        .Method("OnStartMove", &Self::OnStartMove)
        .Method("OnEndMove", &Self::OnEndMove)
        .Method("OnUpdateMoveStatus", &Self::OnUpdateMoveStatus)
        .Method("SetRunBackwords", &Self::SetRunBackwords)
        .Method("stopBattleState", &Self::stopBattleState);
}

}  // namespace halcyon
