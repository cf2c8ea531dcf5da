/*
 * Runs the line to the game server, frame by frame. Bytes from the connector are parsed into an
 * envelope, and its messages go one by one to the engine's handler and then to the listeners. Two
 * queues can delay them: m_Rested keeps messages not handled at all yet, m_Held those that only
 * the listeners still lack. Closing the line empties both and marks the frame at hand as stale,
 * which the loops further up the stack check after each call that may run foreign code.
 */
#include "online/NetworkManager.h"

#include "api/client/client_message.pb.h"
#include "api/client/gate.pb.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "engine/render/Screen.h"
#include "framework/constants/VersionConfig.h"
#include "framework/util/SystemUtil.h"
#include "online/UI_NetBusy.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

void DescribeDevice(api::gate::AuthenticationRequest& request) {
    const DeviceFacts device = Device::GetFacts();
    const std::pair<const char*, std::string> properties[] = {
        {"$app_version", VersionConfig::clientVersion},
        {"$city", ""},
        {"$province", ""},
        {"$country", ""},
        {"$ip", ""},
        {"$os_version", ""},
        {"$os", SystemUtil::GetPlatformKeyword()},
        {"$network_type", ""},
        {"$carrier", ""},
        {"$model", device.model},
        {"$manufacturer", ""},
        {"$device_id", device.id},
        {"$screen_height", Text::From(Screen::Height())},
        {"$screen_width", Text::From(Screen::Width())},
        {"$wifi", Text::From(SystemUtil::IsWifi())},
    };
    for (const auto& [key, value] : properties) {
        auto& entry = *request.add_properties();
        entry.set_key(key);
        entry.set_value(value);
    }
}

}  // namespace

NetworkManager::NetworkManager() : m_Envelope(std::make_unique<api::client::ClientOutboundMessages>()) {}
NetworkManager::~NetworkManager() = default;

void NetworkManager::OnFrame() {
    // Rested messages are older than anything still in the connector, so they go first. If a
    // handler asks for rest again and some remain, the connector is not pulsed in this frame, and
    // the order is kept.
    HandleRested();
    if (m_Connector && m_Rested.empty()) m_Connector->FramePulse();
    m_NetTimeOut.UpdateFrame();
    HandOutHeld();
}

// ---- The line ----

bool NetworkManager::Connect(const std::string& address) {
    if (m_Connector && m_Connector->IsConnecting()) {
        XLogger::LogError("Socket正在连接中。。。");
        return false;
    }
    // The address is read before the old line is touched, so an Error for a malformed one leaves
    // that line running.
    const auto addresses = Make<UrlList>();
    addresses->SetUrlList(address);
    const Ptr<Host> host = addresses->GetCurrentHost();

    if (m_Connector) XLogger::LogError("关闭已连接的Socket。。。");
    CloseConnect();
    m_Connector = Make<TcpConnector>();
    m_Connector->SetConnectCallback({this, &NetworkManager::OnConnectSuccess});
    m_Connector->SetDisconnectCallback({this, &NetworkManager::OnDisConnect});
    m_Connector->SetReceiveCallback({this, &NetworkManager::OnReceiveData});
    m_Connector->Connect(host);
    return true;
}

void NetworkManager::SetAuthInfo(std::string token, int serverId) {
    m_AuthToken = std::move(token);
    m_ServerId = serverId;
}

void NetworkManager::CloseConnect() {
    if (m_Connector) m_Connector->Close();
    m_Connector = nullptr;
    // Lets others tell this line from the next one, even if a new connection follows at once.
    ++m_LineNumber;
    m_Rested.clear();
    m_Held.clear();
    m_NetTimeOut.Clear();
    m_AuthSuccess = false;
    // Tells a message loop that may be running further up the stack to hand out nothing more of
    // this line.
    m_IsFrameStale = true;
}

void NetworkManager::OnConnectSuccess() {
    api::gate::AuthenticationRequest request;
    request.set_token(m_AuthToken);
    request.set_server_id(m_ServerId);
    DescribeDevice(request);
    m_Connector->SendFirst(SendPacket(request));
    m_Handler.SetAuthCallback({this, &NetworkManager::OnAuthSucces});
}

void NetworkManager::OnAuthSucces() {
    m_AuthSuccess = true;
    m_OnAuthenticated();
}

void NetworkManager::OnDisConnect(int reason) {
    // Closing comes first, so that the callback may connect again; the other way round, the new
    // line would be closed right after it.
    CloseConnect();
    m_OnLost(reason);
}

// ---- Messages ----

void NetworkManager::Send(SendPacket packet) {
    if (m_Connector) m_Connector->Send(std::move(packet));
}

void NetworkManager::pingRequest() {
    if (!m_AuthSuccess) return;
    api::client::ClientInboundMessage ping;
    ping.set_message_id(api::client::CLIENT_PING_REQUEST);
    Send(SendPacket(ping));
}

void NetworkManager::OnReceiveData(const RevPacket& frame) {
    if (!Protocol::TryParse(frame, *m_Envelope))
        return XLogger::LogError("Broken " + m_Envelope->GetTypeName());  // thousands may come at once
    // The flag stays set after a close, so each frame has to start by clearing it.
    m_IsFrameStale = false;
    for (api::client::ClientOutboundMessage& message : *m_Envelope->mutable_messages()) {
        // Once one message rests, those behind it must queue too, or they would overtake it.
        if (IsResting() || !m_Rested.empty()) {
            m_Rested.emplace_back(message.message_id(), std::move(*message.mutable_content()));
            continue;
        }
        // An exception from one message is caught here, so the rest of the envelope is still
        // handled.
        XLogger::Guard([&] { HandleMessage(message.message_id(), *message.mutable_content()); });
        if (m_IsFrameStale) return;
    }
}

void NetworkManager::HandleRested() {
    while (!m_Rested.empty() && !IsResting()) {
        m_IsFrameStale = false;
        // Taken out of the queue before it is handled, because the handler may close the line and
        // so clear the queue. That also ends this loop.
        std::pair<int, std::string> message = std::move(m_Rested.front());
        m_Rested.pop_front();
        XLogger::Guard([&] { HandleMessage(message.first, message.second); });
    }
}

void NetworkManager::HandleMessage(int messageId, std::string& content) {
    // Pings are sent without the overlay, so their answers must not count it down.
    if (messageId == api::client::TO_CLIENT_PING_RESPONSE)
        m_NetTimeOut.HandlePingResponse();
    else
        UI_NetBusy::Hide();
    m_Handler.OnReceiveMsg(messageId, content);
    // The handler may have closed the line, for example through the authentication callback; the
    // listeners then no longer get this message.
    if (m_IsFrameStale) return;
    const bool isOfGame = messageId >= api::client::SCENE_MESSAGE_BEGIN;
    // If a message of the held id waits, a game message behind it waits as well, while one with an
    // id below SCENE_MESSAGE_BEGIN still goes out at once.
    if (MustWait(messageId) || (isOfGame && !m_Held.empty()))
        m_Held.emplace_back(messageId, Bytes{std::move(content)});
    else
        m_Dispatcher->TellAll(messageId, Bytes{std::move(content)});
}

void NetworkManager::HoldBack(int messageId, Callback<bool()> mustWait) {
    m_HeldId = messageId;
    m_MustWait = std::move(mustWait);
}

void NetworkManager::HandOutHeld() {
    // Only the first one is asked about. When it may go, those behind it follow until another of
    // the held id has to wait or a listener asks for rest.
    while (!m_Held.empty() && !IsResting() && !MustWait(m_Held.front().first)) {
        const auto [messageId, content] = std::move(m_Held.front());
        m_Held.pop_front();
        m_Dispatcher->TellAll(messageId, content);
    }
}

std::set<int> NetworkManager::GetHandledIds() const {
    std::set<int> ids = EngineMsgHandler::GetIds();
    m_Dispatcher->ForEachId([&](int id) { ids.insert(id); });
    return ids;
}

HALCYON_DESCRIBE(NetworkManager) {}

}  // namespace halcyon
