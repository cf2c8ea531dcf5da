#pragma once

#include <string_view>

namespace halcyon::practice {

class Session;

/// Lets the subject of the message answer it; answers the error id of its completion.
int Handle(Session& session, int messageId, std::string_view content);

}  // namespace halcyon::practice
