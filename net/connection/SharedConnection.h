#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>

#include "engine/platform/TcpSocket.h"
#include "net/connection/Frames.h"

namespace halcyon {

/// What a TcpConnector shares with its sending and its receiving thread. Each of the three holds it, so
/// nobody waits for anybody: Close wakes the threads, and the last one to leave frees it.
class SharedConnection : public std::enable_shared_from_this<SharedConnection> {
public:
    struct Status {
        bool isEstablished = false;
        std::optional<int> loss;  ///< the first reason, a NqConnectError
    };
    enum class Place { First, Last };

    void Open(const std::string& host, int port);  ///< receives as soon as it is connected
    bool GiveUpAttempt();                          ///< false when there is none any more
    void StartSending();
    void Close();

    void Queue(SendPacket packet, Place place);
    void TakeFrames(std::vector<RevPacket>& frames);  ///< in exchange for an empty list
    Status GetStatus() const;
    bool IsConnected() const { return m_Socket.IsConnected(); }

private:
    void KeepSending();
    void KeepReceiving();
    bool HandOver(std::vector<RevPacket>& frames);
    void NoteLoss();

    TcpSocket m_Socket;
    mutable std::mutex m_Mutex;  // for all below; never held during a call of the socket that may block
    std::condition_variable m_CanSend, m_CanReceive;
    Status m_Status;
    bool m_IsClosed = false;
    std::deque<SendPacket> m_ToSend;
    std::vector<RevPacket> m_Received;
    std::size_t m_Backlog = 0;  // the memory of m_Received
};

}  // namespace halcyon
