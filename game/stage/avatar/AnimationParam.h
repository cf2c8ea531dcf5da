#pragma once

#include <functional>
#include <string>

#include "engine/object/Callback.h"

namespace halcyon {

/// A request to play an animation.
struct AnimationParam {
    std::string aniName;
    bool isLoop = false;
    float mixDuration = 0;    ///< seconds in which it takes over from the one before
    float startPosition = 0;  ///< seconds into it
    float actionRate = 1;
    Callback<void()> callback = {};  ///< at its end; on a live skeleton at the end of every loop
    /// Once, when the time of one pass is over or another has taken its place, whatever the model does. For
    /// an actor's body that was not refused.
    Callback<void()> over = {};
};

/// Describes an operation that takes an AnimationParam as scripts call it: with its six fields.
template <class C, auto Play, class Builder>
void DescribePlay(Builder& type, const char* name) {
    const auto spread = [](C& player, std::string aniName, bool isLoop, float mixDuration,
                           float startPosition, float actionRate, Callback<void()> callback) {
        return std::invoke(Play, player,
                           AnimationParam{std::move(aniName), isLoop, mixDuration, startPosition, actionRate,
                                          std::move(callback)});
    };
    type.Extension(name, spread, false, 0.0f, 0.0f, 1.0f, nullptr);
}

}  // namespace halcyon
