#pragma once

#include "engine/object/Callback.h"

namespace halcyon {

/// How a walk or an errand has ended. Scripts hear of the first four, as an AutoPathCode.
enum class WalkEnd { Arrived, NoWay, Stopped, Refused, Replaced, Gone };
using WhenEnded = Callback<void(WalkEnd)>;  ///< called exactly once

/// What a script waits with. It need not hear that another walk has taken the place of its own.
using AutoPathCallback = Callback<void(int code)>;
inline WhenEnded TellScript(AutoPathCallback callback) {
    return [callback = std::move(callback)](WalkEnd how) {
        if (how <= WalkEnd::Refused) callback(int(how));
    };
}

}  // namespace halcyon
