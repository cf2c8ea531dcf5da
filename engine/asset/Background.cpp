/*
 * Runs work on a small set of threads that take it from one queue in the order it was added. A
 * single mutex guards the queue, the count of unfinished work and the ending flag; one condition
 * wakes workers, the other those who wait for idleness. The threads start with the first use and
 * are joined when the static object is destroyed.
 */
#include "engine/asset/Background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <openssl/crypto.h>
#include <thread>
#include <vector>

namespace halcyon {
namespace {

class Workers {
public:
    Workers() {
        // Some work deciphers or computes digests until the program's end. The library for that would end
        // earlier if its first use came later than this.
        OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
        // Leaves one core to the main thread: 8 cores give 5 - 1 = 4 workers, and an unknown count
        // of 0 gives 2 - 1 = 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i)
            m_Threads.emplace_back(&Workers::Run, this);
    }
    ~Workers() {
        {
            const std::lock_guard lock(m_Mutex);
            // Set under the lock, so that a worker between its check and its sleep cannot miss the
            // notification.
            m_Ending = true;
        }
        m_Changed.notify_all();
        for (std::thread& thread : m_Threads)
            thread.join();
    }

    void Add(std::function<void()> work) {
        {
            const std::lock_guard lock(m_Mutex);
            m_Waiting.push_back(std::move(work));
            // Counts waiting and running work alike, so an empty queue alone does not mean idle.
            ++m_Unfinished;
        }
        m_Changed.notify_one();
    }

    // Must not be called from work itself: that work still counts as unfinished, and the wait
    // would not end.
    void WaitUntilIdle() {
        std::unique_lock lock(m_Mutex);
        m_Idle.wait(lock, [this] { return m_Unfinished == 0; });
    }

private:
    void Run() {
        std::unique_lock lock(m_Mutex);
        for (;;) {
            m_Changed.wait(lock, [this] { return m_Ending || !m_Waiting.empty(); });
            // Checked before the queue, which is how waiting work is dropped at the end.
            if (m_Ending) return;
            std::function<void()> work = std::move(m_Waiting.front());
            m_Waiting.pop_front();
            lock.unlock();
            // Runs unlocked, so work may add more work. An exception that leaves it would end the
            // program; Background hands over a packaged_task, which keeps it for Take.
            work();
            work = nullptr;  // what it holds is freed outside the lock
            lock.lock();
            if (--m_Unfinished == 0) m_Idle.notify_all();
        }
    }

    std::mutex m_Mutex;
    std::condition_variable m_Changed, m_Idle;
    std::deque<std::function<void()>> m_Waiting;
    int m_Unfinished = 0;
    bool m_Ending = false;
    std::vector<std::thread> m_Threads;
};

Workers& GetWorkers() {
    static Workers workers;
    return workers;
}

}  // namespace

void RunOnWorker(std::function<void()> work) {
    GetWorkers().Add(std::move(work));
}

void WaitForWorkers() {
    GetWorkers().WaitUntilIdle();
}

}  // namespace halcyon
