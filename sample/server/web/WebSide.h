#pragma once

#include "sample/server/listener/Stream.h"

namespace halcyon::practice {

class PracticeServer;

/// Answers the web requests of one connection until it ends. The stream runs over that socket.
void ServeWeb(PracticeServer& server, Stream& stream, int socket);

}  // namespace halcyon::practice
