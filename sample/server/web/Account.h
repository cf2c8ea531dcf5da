#pragma once

#include "sample/server/listener/WebCall.h"

namespace halcyon::practice {

class PracticeServer;

// The account service. All of it runs under the server's lock.

/// Whose token that is; nothing for one that no login gave out.
std::optional<std::string> FindAccount(PracticeServer& server, const std::string& token);

WebReply AnswerAccountCall(PracticeServer& server, const WebCall& call);

}  // namespace halcyon::practice
