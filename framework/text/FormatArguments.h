#pragma once

#include <vector>

#include "engine/core/Format.h"

namespace halcyon {

class ScriptStack;

/// What fills the places of a pattern: the values that a script hands in from `first` on, or one list of
/// them.
std::vector<FormatArgument> ReadFormatArguments(ScriptStack& stack, int first);

}  // namespace halcyon
