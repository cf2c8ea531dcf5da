#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace halcyon {

/// Plays the states of the Animator beside it by name. Without one it answers false and 0.
class AnimatorAnimation : public Component {
    HALCYON_CLASS(AnimatorAnimation, Component)
public:
    bool Play(const std::string& name);
    void Pause() { SetSpeed(0); }
    void ContinueAnimation() { SetSpeed(1); }
    void Stop();

    bool IsCurrentState(const std::string& name) const;
    float GetAnimationLength(const std::string& clipName) const;

    int baseLayer = 0;  ///< the one that IsCurrentState asks
    bool OnEnableAutoPlay = false;
    std::string AutoPlayAnimationName;

protected:
    void OnEnabled() override;

private:
    void SetSpeed(float speed);
};

}  // namespace halcyon
