#include "engine/platform/MainThread.h"

#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"

namespace halcyon::MainThread {
namespace {

const std::thread::id g_MainThread = std::this_thread::get_id();  // it initialises the program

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
    for (const auto& action : queue.running) {
        try {
            action();
        } catch (...) {
            Log::CurrentException("Posted action");
        }
    }
    queue.running.clear();
}

bool IsCurrent() {
    return std::this_thread::get_id() == g_MainThread;
}

}  // namespace halcyon::MainThread
