#include "sdk/base/CustomTimer.h"

#include <algorithm>
#include <pthread.h>

#include "engine/core/Text.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {

void CustomTimer::Start() {
    if (!m_Thread.joinable()) m_Thread = std::thread(&CustomTimer::ExecuteTask, this);
}

void CustomTimer::Stop() {
    {
        const std::lock_guard lock(m_Mutex);
        m_IsStopped = true;
    }
    m_Stopped.notify_one();
    if (m_Thread.joinable()) m_Thread.join();
}

void CustomTimer::Application_focusChanged(bool isFocused) {
    SdkLine("Application_focusChanged:" + Text::From(isFocused));
    s_IsFocused = isFocused;
}

void CustomTimer::ExecuteTask() {
    pthread_setname_np(pthread_self(), "CustomTheard");
    const std::chrono::milliseconds interval(std::max(Interval, 1));
    std::unique_lock lock(m_Mutex);
    while (!m_Stopped.wait_for(lock, interval, [this] { return m_IsStopped; }))
        if (s_IsFocused && Elapsed) Elapsed();
    SdkWarning("CustomTimer ThreadAbortException:$The timer was stopped");
}

}  // namespace halcyon::pelican
