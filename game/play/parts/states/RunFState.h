#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Plays the loops of running and standing as movement starts and ends. It is no state of the machine, but
/// works beside whichever is current.
class RunFState final : public Counted {
    HALCYON_CLASS(RunFState, Counted)
public:
    explicit RunFState(GameEntity& owner) : m_Owner(&owner) {}

    void startMove() { playRun(); }
    void playRun();
    void stopMove();  ///< whatever else it does than run goes on, unless it is idle
    void stopBattleState();
    /// One that faces left and moves right, or the other way round, runs backwards.
    void SetRunBackwords(float directionX, float directionY);

private:
    GameEntity& GetOwner() const { return Need(m_Owner.Get(), "the owner of RunFState"); }

    const Ref<GameEntity> m_Owner;
};

}  // namespace halcyon
