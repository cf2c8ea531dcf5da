#pragma once

#include "game/play/fx/XEffect.h"
#include "game/play/parts/states/EntityState.h"
#include "game/stage/avatar/ActorLease.h"

namespace halcyon {

/// A building of the home takes the state of the record that is the parameter. One that was laid out, or to
/// be repaired, has a show first. However that ends, model and cells follow.
class BuildingBuildState final : public EntityState {
    HALCYON_CLASS(BuildingBuildState, EntityState)
public:
    using Super::Super;

    void ClearSound();

private:
    void OnPrepare() override;
    void OnStateEnter() override;
    void OnStateExit() override;
    void OnRelease() override { StopShow(); }

    void CompleteShow();
    void StopShow();

    int m_NewState = 0;
    int m_SoundId = -1;
    ActorLease m_BuildActor;
    Ptr<XEffect> m_Effect;
};

}  // namespace halcyon
