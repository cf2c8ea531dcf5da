#pragma once

#include "online/GameBaseModule.h"

namespace halcyon {

struct Gesture;

/// In an instance the camera may leave the own player, to be dragged over the scene.
class InstanceWatchModule final : public GameBaseModule {
    HALCYON_CLASS(InstanceWatchModule, GameBaseModule)
public:
    void EnterWatchMode();  ///< nothing happens in other scenes
    void ExitWatchMode();
    bool IsWatchMode() const { return m_IsWatchMode; }

private:
    void OnInit() override;
    void OnMasterEnterScene(const Value&);
    void OnSwipe(Gesture swipe);
    void LetGoOfMaster() const;

    bool m_IsWatchMode = false;
};

}  // namespace halcyon
