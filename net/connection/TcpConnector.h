#pragma once

#include <memory>

#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "net/UrlList.h"
#include "net/connection/Frames.h"

namespace halcyon {

/// Why a connection has ended. ConnectFailed is for scripts alone.
HALCYON_ID_CLASS(NqConnectError, ConnectFailed = 2, ServerClose = 3, TimeOut = 4)

class SharedConnection;

/// One connection to a game server, from its only attempt to its end. It is used on the main thread and never
/// waits there. Its callbacks run inside FramePulse, and may close it or let go of it.
class TcpConnector final : public Counted {
public:
    TcpConnector();
    ~TcpConnector() override { Close(); }

    void SetConnectCallback(Callback<void()> callback) { m_OnConnect = std::move(callback); }
    void SetDisconnectCallback(Callback<void(int reason)> callback) { m_OnDisconnect = std::move(callback); }
    void SetReceiveCallback(Callback<void(const RevPacket&)> callback) { m_OnReceive = std::move(callback); }

    /// Whatever fails, also a missing host, is told as a TimeOut after two seconds of game time.
    void Connect(const Ptr<Host>& host);
    /// In every state. Nothing leaves before the connect callback has run.
    void Send(SendPacket packet);
    void SendFirst(SendPacket packet);  ///< ahead of all that waits
    /// Tells one thing: that it is connected, else the frames that have come, else the loss. So the server's
    /// last words, which may say why it hangs up, are heard.
    void FramePulse();
    void Close();  ///< nothing is told from here on

    bool IsConnected() const;
    bool IsConnecting() const { return m_State == State::Connecting; }  ///< until either outcome is told
    const Ptr<Host>& GetHost() const { return m_Host; }

private:
    enum class State { New, Connecting, Connected, Closed };

    const std::shared_ptr<SharedConnection> m_Connection;
    State m_State = State::New;
    Ptr<Host> m_Host;
    std::vector<RevPacket> m_Batch;
    Callback<void()> m_OnConnect;
    Callback<void(int)> m_OnDisconnect;
    Callback<void(const RevPacket&)> m_OnReceive;
};

}  // namespace halcyon
