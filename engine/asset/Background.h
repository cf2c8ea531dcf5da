#pragma once

#include <atomic>
#include <functional>
#include <future>
#include <memory>

namespace halcyon {

/// Runs the work on one of a few worker threads. What has not begun when the program ends is dropped.
void RunOnWorker(std::function<void()> work);
void WaitForWorkers();  ///< until they have nothing left to do

/// A result that a worker makes, or whoever cannot wait for it.
template <class T>
class Background {
public:
    explicit Background(std::function<T()> make) : m_Shared(std::make_shared<Shared>(std::move(make))) {
        RunOnWorker([shared = m_Shared] { shared->Run(); });
    }

    bool IsReady() const { return m_Shared->isReady; }

    /// Once. Makes it now unless a worker has begun; throws what the work threw.
    T Take() {
        m_Shared->Run();
        return m_Shared->result.get();
    }

private:
    struct Shared {
        explicit Shared(std::function<T()> make) : task(std::move(make)), result(task.get_future()) {}
        void Run() {
            if (isTaken.exchange(true)) return;
            task();
            isReady = true;
        }
        std::packaged_task<T()> task;
        std::future<T> result;
        std::atomic<bool> isTaken = false, isReady = false;
    };
    std::shared_ptr<Shared> m_Shared;
};

}  // namespace halcyon
