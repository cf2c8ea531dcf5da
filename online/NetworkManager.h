#pragma once

#include <cstdint>
#include <deque>

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "framework/events/XEventDispatcher.h"
#include "net/connection/TcpConnector.h"
#include "online/EngineMsgHandler.h"
#include "online/NetTimeout.h"

namespace com::brindle::halcyon::api::client {
class ClientOutboundMessages;
}

namespace halcyon {

/// Owns the line to the game server; the game reaches it through FacadeNet. It authenticates, pings and hands
/// out messages, and tells every failed attempt and every loss once. Connecting again is up to the scripts.
///
/// Every callback and listener may connect or close. No further message of the old line is handled then.
class NetworkManager final : public Component {
    HALCYON_CLASS(NetworkManager, Component)
public:
    using Listener = XEventDispatcher::Listener;  ///< gets the content's bytes

    NetworkManager();
    ~NetworkManager() override;

    /// To the first of "host:port,host:port". False while an attempt is running, an Error for a malformed
    /// address; in both cases nothing has changed.
    bool Connect(const std::string& address);
    void SetAuthInfo(std::string token, int serverId);  ///< before the frame in which the socket is connected
    void CloseConnect();                                ///< tells nobody
    void Send(SendPacket packet);                       ///< dropped without a line
    /// A message of that id, and the game's that come after it, wait in their order as long as the answer is
    /// true. Those of the line and of the gate do not.
    void HoldBack(int messageId, Callback<bool()> mustWait);
    /// All that comes behind the message at hand waits for the next frame, in its order.
    void Rest() { m_RestingFrame = Clock::FrameNumber(); }
    void pingRequest();

    bool IsConnected() const { return m_Connector && m_Connector->IsConnected(); }
    bool IsAuthed() const { return m_AuthSuccess; }
    int GetLineNumber() const { return m_LineNumber; }  ///< another one after each break
    float GetNetDelay() const { return m_NetTimeOut.GetNetDelay(); }

    void SetConnectSuccessCallback(Callback<void()> callback) { m_OnAuthenticated = std::move(callback); }
    void SetDisconnectCallback(Callback<void(int reason)> callback) { m_OnLost = std::move(callback); }
    XEventDispatcher& GetMessages() const { return *m_Dispatcher; }  ///< each with the content's bytes
    /// Those that it understands itself, and all that anybody has ever listened to.
    std::set<int> GetHandledIds() const;

    // ---- For its parts ----

    void OnReceiveData(const RevPacket& frame);
    bool IsFrameStale() const { return m_IsFrameStale; }  ///< the line of the frame at hand has been closed

protected:
    void OnFrame() override;
    void OnDestroyed() override { CloseConnect(); }

private:
    void OnConnectSuccess();
    void OnDisConnect(int reason);
    void OnAuthSucces();
    void HandleMessage(int messageId, std::string& content);
    void HandleRested();
    bool IsResting() const { return m_RestingFrame == Clock::FrameNumber(); }
    bool MustWait(int messageId) const { return messageId == m_HeldId && m_MustWait(); }
    void HandOutHeld();

    Ptr<TcpConnector> m_Connector;
    const Ptr<XEventDispatcher> m_Dispatcher = Make<XEventDispatcher>();
    EngineMsgHandler m_Handler{*this};
    NetTimeout m_NetTimeOut{*this};
    /// Kept from frame to frame: parsing into it again reuses its memory.
    const std::unique_ptr<com::brindle::halcyon::api::client::ClientOutboundMessages> m_Envelope;
    std::deque<std::pair<int, std::string>> m_Rested;  // nothing is taken from the line before they are done
    std::int64_t m_RestingFrame = -1;
    int m_HeldId = 0;
    Callback<bool()> m_MustWait;
    std::deque<std::pair<int, Bytes>> m_Held;  // the first one is why they wait
    Callback<void()> m_OnAuthenticated;
    Callback<void(int)> m_OnLost;
    std::string m_AuthToken;
    int m_ServerId = 0, m_LineNumber = 0;
    bool m_AuthSuccess = false, m_IsFrameStale = false;
};

}  // namespace halcyon
