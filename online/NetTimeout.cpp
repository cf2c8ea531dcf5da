/*
 * Pings at intervals while the line is authenticated and sums half of each frame's step until the
 * answer comes; that sum becomes the delay.
 */
#include "online/NetTimeout.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "framework/time/AppPauseTimeOut.h"
#include "online/NetworkManager.h"

namespace halcyon {
namespace {

constexpr float kMostDelayOfAFrame = 0.05f;  // a long frame is not the network's fault

}  // namespace

void NetTimeout::UpdateFrame() {
    if (!m_Manager.IsAuthed()) return;
    const double now = Clock::RealTime();
    if (now - m_LastRequestTime > PingDelay && !AppPauseTimeOut::IsAppPaused()) {
        m_Manager.pingRequest();
        m_IsRequesting = true;
        m_LastRequestTime = now;
    }
    // Half a step counts for one way: five frames of 0.02 s give a delay of 0.05.
    if (m_IsRequesting) m_RunningDelay += std::min(float(Clock::UnscaledStep()) * 0.5f, kMostDelayOfAFrame);
}

void NetTimeout::HandlePingResponse() {
    m_LastDelay = std::exchange(m_RunningDelay, 0.0f);
    m_IsRequesting = false;
}

void NetTimeout::Clear() {
    m_RunningDelay = 0;
    // The first authenticated frame then pings at once, unless the app is paused.
    m_LastRequestTime = kNever;
    m_IsRequesting = false;
}

}  // namespace halcyon
