#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/presentation/EffectDisplayComponent.h"

namespace halcyon {

class TrapFx;

/// As the server numbers them.
HALCYON_ENUM(TrapStatus, Idle, Triggered, Effect, Timeout)

/// Runs a trap's effect through its phases. One that is going off finishes that after its entity has gone.
class TrapDisplayComponent final : public EffectDisplayComponent {
    HALCYON_CLASS(TrapDisplayComponent, EffectDisplayComponent)
public:
    explicit TrapDisplayComponent(GameEntity& entity) : Super(entity) {}

    void setTrapData(const api::scene::AOITrapSummary& summary);
    void ChangeStatus(TrapStatus status);  ///< shown as soon as the effect has come

private:
    Ref<TrapFx> GetLooks() const;
    bool IsGoingOff() const { return m_Status == TrapStatus::Effect || m_Status == TrapStatus::Timeout; }
    void OnEffectLoaded();
    void ShowStatus();
    void OnAppeared();

    TrapStatus m_Status = TrapStatus::Idle;
    TimedCall m_PhaseEnd;
};

}  // namespace halcyon
