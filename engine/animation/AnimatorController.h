#pragma once

#include "engine/animation/AnimationClip.h"

namespace halcyon {

struct AnimatorState {
    HALCYON_PLAIN(AnimatorState)
    std::string name;
    Ptr<AnimationClip> clip;
    std::string speedParameter;  ///< the state's speed is multiplied by it, unless empty
};

/// From one state to another as soon as a switch stands right.
struct AnimatorTransition {
    HALCYON_PLAIN(AnimatorTransition)
    std::string from, to;  ///< an empty `from` is any state
    std::string parameter;
    bool value = true;
};

/// States that run side by side with those of other layers. The first one is the state at the start.
struct AnimatorLayer {
    HALCYON_PLAIN(AnimatorLayer)
    std::vector<AnimatorState> states;
    std::vector<AnimatorTransition> transitions;
};

/// A number; switches are 0 or 1.
struct AnimatorParameter {
    HALCYON_PLAIN(AnimatorParameter)
    std::string name;
    float value = 0;
};

class AnimatorController : public DataAsset {
    HALCYON_CLASS(AnimatorController, DataAsset)
public:
    std::vector<AnimatorLayer> layers;
    std::vector<AnimatorParameter> parameters;  ///< with their values at the start
};

}  // namespace halcyon
