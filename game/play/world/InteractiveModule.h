#pragma once

#include <vector>

#include "game/play/parts/InteractiveData.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// What the own player could deal with where it stands, and what it is dealing with.
///
/// Of the entities in whose range it stands one is the current trigger, for which scripts offer a button.
/// That stays the same while an interaction runs. The events are those of InteractiveEventDefine.
class InteractiveModule final : public GameBaseModule {
    HALCYON_CLASS(InteractiveModule, GameBaseModule)
public:
    InteractiveModule();
    ~InteractiveModule() override;

    void TriggerEnter(GameEntity& entity);
    void TriggerLeave(GameEntity& entity);
    void TriggerEntity(GameEntity* entity);  ///< makes it the current one, wherever it stands
    void ReTriggerEntity();                  ///< announces the current one again, or chooses one
    void UpdateCurrentTrigger();             ///< chooses; there is none on an errand or in a story
    GameEntity* GetCurrentTrigger() const { return m_CurrentTrigger.Get(); }

    /// The id is a row of "deviceInteract". Times are the server's milliseconds; the end 0 is never reached.
    void StartInteract(int interactId, EntityId targetId, std::uint64_t startTime, std::uint64_t endTime);
    void CompleteInteract();
    void InterruptInteract();
    bool IsInteract() const { return GetInteractId() > 0; }
    int GetInteractId() const { return m_InteractiveData->interactId; }
    bool IsStopByServer() const;

    void Clear();

private:
    void OnInit() override;
    void OnMasterMoving(const Value&);
    void OnLifeChange(const Value&) { UpdateCurrentTrigger(); }

    GameEntity* ChooseTrigger(const GameEntity& master) const;
    void LeaveTarget();

    std::vector<Ref<GameEntity>> m_TriggerList;  // in the order in which they were entered
    Ptr<GameEntity> m_CurrentTrigger;        // held, so that scripts hear of its end after its release too
    Ref<BeingInteractedComponent> m_Target;  // it counts the player
    const Ptr<InteractiveData> m_InteractiveData = Make<InteractiveData>();
};

}  // namespace halcyon
