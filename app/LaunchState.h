#pragma once

#include "assets/update/LaunchUpdate.h"
#include "framework/state/BaseState.h"

namespace halcyon {

/// From the first picture to the scripts: the content is brought up to date while the launch screen shows how
/// far that is, and then the scripts take over.
class LaunchState final : public BaseState {
    HALCYON_CLASS(LaunchState, BaseState)
protected:
    void OnStateEnter() override;

private:
    void OnContentReady();
    /// Whatever fails here, the player gets to read it.
    void CompleteLaunch();

    Ptr<LaunchUpdate> m_Update;
};

}  // namespace halcyon
