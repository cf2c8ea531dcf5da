#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace halcyon::pelican {

/// Ticks on a thread of its own while the application has the focus. Set it up before it starts.
class CustomTimer {
public:
    ~CustomTimer() { Stop(); }

    void Start();
    void Stop();  ///< at once and for good

    static void Application_focusChanged(bool isFocused);

    int Interval = 5000;            ///< milliseconds
    std::function<void()> Elapsed;  ///< must not throw

private:
    void ExecuteTask();

    static inline std::atomic<bool> s_IsFocused = true;
    std::mutex m_Mutex;
    std::condition_variable m_Stopped;
    bool m_IsStopped = false;
    std::thread m_Thread;
};

}  // namespace halcyon::pelican
