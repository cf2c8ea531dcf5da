#pragma once

#include <limits>

namespace halcyon {

class NetworkManager;

/// Pings the server while the line is authenticated, and estimates the way there from the frames that pass
/// until the answer.
class NetTimeout {
public:
    static constexpr double PingDelay = 2;  ///< real seconds from one ping to the next

    explicit NetTimeout(NetworkManager& manager) : m_Manager(manager) {}

    void UpdateFrame();
    void HandlePingResponse();
    void Clear();  ///< the last estimate stays
    float GetNetDelay() const { return m_LastDelay; }

private:
    static constexpr double kNever = -std::numeric_limits<double>::infinity();

    NetworkManager& m_Manager;
    double m_LastRequestTime = kNever;
    float m_RunningDelay = 0, m_LastDelay = 0;
    bool m_IsRequesting = false;
};

}  // namespace halcyon
