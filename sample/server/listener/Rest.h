#pragma once

namespace halcyon {

/// For tests: returns when all other threads of this process sleep, having done all that they can do now.
void AwaitOtherThreads();

}  // namespace halcyon
