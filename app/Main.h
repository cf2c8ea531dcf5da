#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// The backbone of the game: starts all of its parts in their order and then ticks them, frame by frame. It
/// stands in the launcher's scene and stays for the whole run.
class Main final : public Component {
    HALCYON_CLASS(Main, Component)
public:
    static void Tick();  ///< what has no frames of its own

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPaused(bool isPaused) override;
    void OnQuit() override;
};

}  // namespace halcyon
