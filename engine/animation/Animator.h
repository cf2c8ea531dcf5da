#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipPlayer.h"

namespace halcyon {

/// Plays the states of a controller on its object and those below it.
class Animator : public Component {
    HALCYON_CLASS(Animator, Component)
public:
    /// A state by its name or by that of its clip, from its start (0) or end (1). False: there is none.
    bool Play(const std::string& name, int layer = 0, float start = 0);
    void Stop();
    /// As new: it starts when it is switched on next. Otherwise that goes on where it was switched off.
    void Reset();

    float GetSpeed() const { return m_Speed; }  ///< of all states; -1 runs backward
    void SetSpeed(float speed) { m_Speed = speed; }

    std::string GetStateName(int layer = 0) const;  ///< empty when nothing plays
    Ptr<AnimationClip> GetClip(int layer = 0) const;
    std::vector<Ptr<AnimationClip>> GetClips() const;  ///< of all states

    bool HasParameter(const std::string& name) const;
    void SetFloat(const std::string& name, float value);  ///< an unknown name does nothing
    void SetBool(const std::string& name, bool value) { SetFloat(name, value ? 1.0f : 0.0f); }

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    struct Layer {
        const AnimatorState* state = nullptr;  // in the controller
        ClipPlayer player;
    };
    void Prepare();
    void Enter(int layer, const AnimatorState& state, float start);
    void FollowTransitions(int layer);
    float GetParameter(const std::string& name, float otherwise) const;

    Ptr<AnimatorController> m_Controller;
    float m_Speed = 1;
    std::vector<Layer> m_Layers;
    std::vector<AnimatorParameter> m_Parameters;
};

}  // namespace halcyon
