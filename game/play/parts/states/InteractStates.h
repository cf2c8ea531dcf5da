#pragma once

#include "game/play/parts/states/InteractionState.h"

namespace halcyon {

/// A character at work, with the row's tool in its hand, until the record's end or until it is switched
/// away. The InteractiveModule hears which of the two it was for the own player.
class ActingState : public InteractionState {
    HALCYON_CLASS(ActingState, InteractionState)
public:
    using Super::Super;

    bool CanMove() const { return AllowsMoving(); }
    void Complete();

protected:
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override;
    /// Those of the row, with these behind the names of two of them.
    void PlayActions(const char* upperBody, const char* mount) const;

private:
    void TellModule() const;
};

/// Digging, picking, working a device. Only the own player's work has an effect and a sound.
class InteractState final : public ActingState {
    HALCYON_CLASS(InteractState, ActingState)
public:
    using Super::Super;
    void PlayEffect();

private:
    std::string GetLoopOf(const DeviceInteractCVO& row) const override;
    void OnStateEnter() override;
    void OnUpdate() override;
    void OnStateExit() override;
};

/// Fishing, which scripts enter. After some cycles the fish bites, and all goes faster.
class FishingState final : public ActingState {
    HALCYON_CLASS(FishingState, ActingState)
public:
    using Super::Super;

private:
    std::string GetLoopOf(const DeviceInteractCVO& row) const override;
    void OnStateEnter() override;
    void OnUpdate() override;
    void OnStateExit() override;
    void StartSpeedUp();
    void PlayPhase(const char* phase);

    std::uint64_t m_SpeedUpTime = 0, m_SpeedUpRunTime = 0;
    bool m_IsSpeedUp = false;
};

/// The object that is worked on. It stays in this state, also when complete, until the last worker stops.
class BeingInteractedState final : public InteractionState {
    HALCYON_CLASS(BeingInteractedState, InteractionState)
public:
    using Super::Super;
    void Complete();
    void PlayEffect();

private:
    std::string GetLoopOf(const DeviceInteractCVO& row) const override;
    void OnStateEnter() override;
    void OnUpdate() override;
    void OnStateExit() override { ReleaseEffect(); }
};

/// A pet that helps its master at work. Only the own player's pets are heard, and seen on their target.
class PetInteractState final : public InteractionState {
    HALCYON_CLASS(PetInteractState, InteractionState)
public:
    using Super::Super;

private:
    std::string GetLoopOf(const DeviceInteractCVO&) const override { return "attack"; }
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override { LeaveTarget(); }
    void LeaveTarget();

    Ref<BeingInteractedComponent> m_Target;  // it counts this pet
};

}  // namespace halcyon
