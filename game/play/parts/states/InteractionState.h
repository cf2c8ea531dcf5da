#pragma once

#include <string>

#include "game/play/fx/HeldSound.h"
#include "game/play/parts/states/EntityState.h"

namespace halcyon {

struct DeviceInteractCVO;

/// What the states of an interaction share. Their parameter is an InteractiveData, and its row tells what is
/// seen and heard. All times are ms of the server's clock.
class InteractionState : public EntityState {
    HALCYON_CLASS(InteractionState, EntityState)
public:
    explicit InteractionState(GameEntity& owner);
    ~InteractionState() override;
    std::string GetLoopName() const final { return m_Row ? GetLoopOf(*m_Row) : std::string(); }

protected:
    virtual std::string GetLoopOf(const DeviceInteractCVO& row) const = 0;
    void OnPrepare() override;
    void OnRelease() override { ReleaseEffect(); }

    const DeviceInteractCVO& GetRow() const { return Need(m_Row, "the row of the interaction"); }
    bool AllowsMoving() const;
    bool IsOver(std::uint64_t early = 0) const;  ///< never without a known end
    bool StartsNextCycle();                      ///< true once in each of the row's cycles

    /// The effect before it may fade meanwhile; the one before that ends. An empty cell is passed over.
    void RestartEffect(const std::string& path);
    void ReleaseEffect();
    void LetEffectPlayOn();

    std::uint64_t m_StartTime = 0;
    bool m_IsComplete = false;
    HeldSound m_Sound;

private:
    const DeviceInteractCVO* m_Row = nullptr;
    std::uint64_t m_EndTime = 0, m_LoopEnterTime = 0;
    Ptr<XEffect> m_Effect, m_LastEffect;
};

}  // namespace halcyon
