#include "engine/platform/QuietTerminal.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

namespace halcyon {
namespace {

constexpr std::array kStreams{STDOUT_FILENO, STDERR_FILENO};

}  // namespace

QuietTerminal::QuietTerminal() {
    std::fflush(stdout);  // what was written before is still to be seen
    const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    for (std::size_t i = 0; i < kStreams.size(); ++i) {
        // A program that is started meanwhile does not get it.
        m_Kept[i] = fcntl(kStreams[i], F_DUPFD_CLOEXEC, 3);
        dup2(nowhere, kStreams[i]);
    }
    close(nowhere);
}

QuietTerminal::~QuietTerminal() {
    std::fflush(stdout);
    for (std::size_t i = 0; i < kStreams.size(); ++i) {
        dup2(m_Kept[i], kStreams[i]);
        close(m_Kept[i]);
    }
}

}  // namespace halcyon
