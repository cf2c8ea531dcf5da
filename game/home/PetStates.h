#pragma once

#include "game/play/parts/states/EntityState.h"

namespace halcyon {

/// A pet without work: it stands about, and now and then takes a stroll, or shows off as it rests from one.
class PetIdleState final : public EntityState {
    HALCYON_CLASS(PetIdleState, EntityState)
public:
    using Super::Super;

private:
    static constexpr double kLongAgo = -1000;

    void OnPrepare() override;
    void OnStateEnter() override { StandAbout(); }
    void OnUpdate() override;
    void OnStateExit() override;

    void StandAbout();
    void Stroll();

    bool m_IsWalking = false, m_IsShow = false;
    double m_RestTime = kLongAgo, m_LastChoiceTime = kLongAgo;  // a show begins with a choice
};

class PetStandbyState final : public EntityState {
    HALCYON_CLASS(PetStandbyState, EntityState)
public:
    using Super::Super;

private:
    void OnStateEnter() override;
};

class PetWorkingState final : public EntityState {
    HALCYON_CLASS(PetWorkingState, EntityState)
public:
    using Super::Super;

private:
    void OnStateEnter() override;
};

}  // namespace halcyon
