#pragma once

#include "framework/state/StateMachine.h"
#include "game/play/entity/BaseParts.h"

namespace halcyon {

class RunFState;
class StateQueue;

/// The host of an entity's states; every switch of its behaviour goes through here. A switch always leaves
/// the current state and enters the named one, also when that is the same. But who has lost all hit points
/// stays in DeadState until there are some again. Kinds and scripts register states of their own on the
/// machine.
class ActorStateComponent final : public StatePart {
    HALCYON_PART(ActorStateComponent, AbstractEntityComponent)
public:
    explicit ActorStateComponent(GameEntity& entity);
    using Super::Wake;  ///< for its machine

    StateMachine* GetStateMachine() const { return m_StateMachine.Get(); }
    /// Nothing happens once the entity is released.
    void ChangeState(const std::string& name, const Value& parameter = {}) override;
    template <class State>
    void ChangeState(const Value& parameter = {}) {
        ChangeState(State::StaticType().GetName(), parameter);
    }

    void AddNextState(const std::string& name, const Value& parameter = {});
    void GotoNextState();
    void ClearStateQueue();

    BaseState* GetCurrentState() const { return m_StateMachine->GetCurrentState().Get(); }
    /// The current state when it is of that class.
    template <class State>
    State* FindCurrent() const {
        BaseState* state = GetCurrentState();
        return state && state->GetType().IsA(TypeOf<State>()) ? static_cast<State*>(state) : nullptr;
    }
    /// The same, but its exit hook finds it no more.
    template <class State>
    State* FindActive() const {
        return m_StateMachine->IsLeaving() ? nullptr : FindCurrent<State>();
    }
    bool IsIdle() const;
    bool IsDead() const;  ///< by its hit points or by its state
    bool IsInteractState() const;
    bool IsStateCanMove() const;

    // The display tells of the entity's movement; see RunFState.
    RunFState* GetRunFState();
    void OnStartMove();
    void OnEndMove();
    void OnUpdateMoveStatus();
    void SetRunBackwords(float directionX, float directionY);
    void stopBattleState();

private:
    void OnStart() override { ChangeState(EntityStateName::EmptyState); }
    void OnTick(float) override;
    void OnRelease() override;
    StateQueue& GetQueue();

    const Ptr<StateMachine> m_StateMachine;
    Ptr<StateQueue> m_StateQueue;  // both from their first use on
    Ptr<RunFState> m_RunFState;
};

/// The entity's current state when it is of that class.
template <class State>
State* FindState(const GameEntity& entity) {
    const ActorStateComponent* states = entity.Get<ActorStateComponent>();
    return states ? states->FindCurrent<State>() : nullptr;
}

/// Back to rest from a state of that class: whoever has entered a state leaves it so, and ends no other that
/// has begun since.
template <class State>
void Leave(const GameEntity& entity) {
    if (FindState<State>(entity)) entity.Get<ActorStateComponent>()->ChangeState(EntityStateName::IdleState);
}

}  // namespace halcyon
