#include "sample/server/listener/Rest.h"

#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <string>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

namespace halcyon {
namespace {

/// Running, or waiting for a processor or the disk. One that has ended is not.
bool IsAwake(const std::filesystem::path& thread) {
    char buffer[64];  // "123 (name) R …"
    const int file = open((thread / "stat").c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    const ssize_t size = read(file, buffer, sizeof buffer);
    close(file);
    const std::string_view facts(buffer, size > 0 ? std::size_t(size) : 0);
    const std::size_t state = facts.rfind(") ");
    return state != facts.npos && (facts[state + 2] == 'R' || facts[state + 2] == 'D');
}

long CountOthersFallingAsleep() {
    rusage all, own;
    getrusage(RUSAGE_SELF, &all);
    getrusage(RUSAGE_THREAD, &own);
    return all.ru_nvcsw - own.ru_nvcsw;
}

/// Whoever writes to a local socket or signals a condition wakes the reader before he can sleep himself, so
/// where all sleep nothing is under way. The count shows work that was handed on behind our back.
bool DoOthersSleep() {
    const long before = CountOthersFallingAsleep();
    const std::string own = std::to_string(gettid());
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
        if (thread.path().filename() != own && IsAwake(thread.path())) return false;
    return CountOthersFallingAsleep() == before;
}

}  // namespace

void AwaitOtherThreads() {
    while (!DoOthersSleep())
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

}  // namespace halcyon
