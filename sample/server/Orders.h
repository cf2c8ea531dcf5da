#pragma once

#include "engine/core/Json.h"

namespace halcyon::practice {

class PracticeServer;

/// Under the server's lock. Scripts post the details to EntryURL + "/practice/" + the name.
Json Obey(PracticeServer& server, std::string_view name, const Json& details);

}  // namespace halcyon::practice
