#pragma once

#include "engine/core/Json.h"

namespace halcyon::practice {

/// For tests: the game code of this process takes over what PracticeServer::AddSettings has written.
void UseSettings(const Json& settings);

}  // namespace halcyon::practice
