#include "engine/platform/FileWorker.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>

namespace halcyon::FileWorker {
namespace {

class Worker {
public:
    ~Worker() {  // at the end of the program: what was asked for is still written
        {
            const std::lock_guard lock(m_Mutex);
            m_Ending = true;
        }
        m_Changed.notify_all();
        m_Thread.join();
    }

    void Add(std::string path, std::function<void()> work) {
        {
            const std::lock_guard lock(m_Mutex);
            m_Jobs.push_back({std::move(path), std::move(work)});
        }
        m_Changed.notify_all();
    }

    void WaitFor(const std::string& path) {
        const std::string folder = path.ends_with('/') ? path : path + '/';
        const auto isMeant = [&](const Job& job) { return job.path == path || job.path.starts_with(folder); };
        std::unique_lock lock(m_Mutex);
        m_Changed.wait(lock, [&] { return std::ranges::none_of(m_Jobs, isMeant); });
    }

    void WaitForAll() {
        std::unique_lock lock(m_Mutex);
        m_Changed.wait(lock, [&] { return m_Jobs.empty(); });
    }

private:
    struct Job {
        std::string path;
        std::function<void()> work;
    };

    void Run() {
        std::unique_lock lock(m_Mutex);
        for (;;) {
            m_Changed.wait(lock, [&] { return m_Ending || !m_Jobs.empty(); });
            if (m_Jobs.empty()) return;
            const auto work = std::move(m_Jobs.front().work);
            lock.unlock();
            work();
            lock.lock();
            m_Jobs.pop_front();
            m_Changed.notify_all();
        }
    }

    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    std::deque<Job> m_Jobs;  // the first one is being done
    bool m_Ending = false;
    std::thread m_Thread{&Worker::Run, this};
};

std::atomic<bool> g_IsUsed = false;

Worker& GetWorker() {
    static Worker worker;
    return worker;
}

std::string KeyOf(const std::string& path) {
    return std::filesystem::absolute(path).lexically_normal();
}

}  // namespace

void Add(const std::string& path, std::function<void()> work) {
    g_IsUsed = true;
    GetWorker().Add(KeyOf(path), std::move(work));
}

void WaitFor(const std::string& path) {
    if (g_IsUsed) GetWorker().WaitFor(KeyOf(path));
}

void WaitForAll() {
    if (g_IsUsed) GetWorker().WaitForAll();
}

}  // namespace halcyon::FileWorker
