#include "engine/platform/MainThread.h"

#include <mutex>
#include <unistd.h>
#include <vector>

#include "engine/core/Boundary.h"

namespace halcyon::MainThread {
namespace {

struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> posted, running;
};
Queue& GetQueue() {
    static Queue* const queue = new Queue;  // never destroyed: workers may post until the very end
    return *queue;
}

}  // namespace

void Post(std::function<void()> action) {
    Queue& queue = GetQueue();
    const std::lock_guard lock(queue.mutex);
    queue.posted.push_back(std::move(action));
}

void RunPosted() {
    Queue& queue = GetQueue();
    {
        const std::lock_guard lock(queue.mutex);
        queue.running.swap(queue.posted);
    }
    for (const auto& action : queue.running)
        Guarded("Posted action", action);
    queue.running.clear();
}

bool IsCurrent() {
    thread_local const bool isFirstOfProcess = gettid() == getpid();  // holds before main starts, too
    return isFirstOfProcess;
}

}  // namespace halcyon::MainThread
