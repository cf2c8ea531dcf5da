#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "game/stage/camera/CameraShake.h"

namespace halcyon {

/// Shakes the view of the camera on its object. The camera itself stays where its rig has put it.
class CameraShakeManager final : public Component {
    HALCYON_CLASS(CameraShakeManager, Component)
public:
    /// In seconds; a duration of -1 has no end. Answers its id, or 0 without a config.
    int Play(Ptr<CameraShakeConfig> config, float duration, float delay = 0);
    void Stop(int id, bool immediate = false);
    void StopAll(bool immediate = false);

protected:
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    std::vector<CameraShake> m_Shakes;  // the oldest first
};

}  // namespace halcyon
