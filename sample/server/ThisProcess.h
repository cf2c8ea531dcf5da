#pragma once

#include "engine/core/Json.h"

namespace halcyon::practice {

/// For tests: the game code of this process takes over what PracticeServer::AddSettings has written.
void UseSettings(const Json& settings);
/// Web requests time out by the true clock, and the machine may be busy. UseSettings does this too.
void LengthenWebTimeOut();

}  // namespace halcyon::practice
