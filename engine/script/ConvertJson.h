#pragma once

#include "engine/core/Json.h"
#include "engine/script/Convert.h"

namespace halcyon {

/// Scripts have JSON as their own values. A table whose keys are 1 to n is a list; null is nil.
template <>
struct ScriptConvert<Json> {
    static constexpr ParameterKinds kKinds = ScriptConvert<Value>::kKinds;
    static Json Read(ScriptStack& stack, int index);
    static void Push(ScriptStack& stack, const Json& value);
};

}  // namespace halcyon
