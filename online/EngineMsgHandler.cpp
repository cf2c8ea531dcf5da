/*
 * Handles the messages that the connection itself must act on before listeners see them.
 * OnReceiveMsg looks the id up in kHandlers and passes the encoded content to one method, which
 * parses it and updates requests, dynamic tables or the clock. The manager is asked for its delay
 * and for whether the current frame has gone stale, because handling a message can run other code.
 */
#include "online/EngineMsgHandler.h"

#include <algorithm>

#include "api/client/client_message.pb.h"
#include "api/client/gate.pb.h"
#include "config/dynamic/FacadeDTable.h"
#include "framework/time/TimeUtil.h"
#include "online/ErrorCode.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "protocol/Protocol.h"
#include "scripted/LuaFacade.h"

namespace halcyon {
namespace {

constexpr int kMostClockDelay = 30;  // milliseconds

}  // namespace

const EngineMsgHandler::Handler EngineMsgHandler::kHandlers[] = {
    {api::client::TO_CLIENT_REQUEST_COMPLETED, &EngineMsgHandler::HandleCompletion},
    {api::client::TO_CLIENT_TABLE_CHANGE_NOTIFY, &EngineMsgHandler::HandleTableChange},
    {api::client::TO_CLIENT_AUTH_SUCCEED, &EngineMsgHandler::HandleAuthResponse},
    {api::client::TO_CLIENT_PING_RESPONSE, &EngineMsgHandler::HandlePingResponse},
};

std::set<int> EngineMsgHandler::GetIds() {
    std::set<int> ids;
    for (const Handler& handler : kHandlers)
        ids.insert(handler.id);
    return ids;
}

void EngineMsgHandler::OnReceiveMsg(int messageId, const std::string& content) {
    // An id without an entry does nothing here.
    for (const auto& [id, handle] : kHandlers)
        if (id == messageId) return (this->*handle)(content);
}

void EngineMsgHandler::HandleCompletion(const std::string& content) {
    const auto completion = Protocol::Parse<api::client::RequestCompletedMessage>(content);
    if (completion.error_id() > 0) ErrorCode::Error(completion.error_id());
    // Asked after ErrorCode::Error, whose event may run code that closes or reopens the
    // connection. Sequence 0 marks a message sent without a callback, so there is nothing to
    // complete; a failed request is completed too, with its error.
    if (completion.sequence() > 0 && !m_Manager.IsFrameStale())
        FacadeNet::getRequestSequence()->completeQuest(completion.error_id(), completion.sequence());
}

void EngineMsgHandler::HandleTableChange(const std::string& content) {
    const auto notify = Protocol::Parse<api::client::TableChangeNotify>(content);
    for (const api::client::TableChange& change : notify.changes()) {
        if (const Ptr<XDynamicTable> table = FacadeDTable::GetTable(change.table_id())) table->Apply(change);
        // Tested after each change: once the frame is stale, the remaining changes and the script
        // call are dropped.
        if (m_Manager.IsFrameStale()) return;
    }
    // Looked up at the first notification and kept for later ones.
    if (!m_LuaHandler)
        m_LuaHandler = LuaFacade::GetTable("Core.NetMsg.EngineMsgHandler")->GetFunction("onReceiveMsg");
    if (!m_LuaHandler) throw Error("Core.NetMsg.EngineMsgHandler has no function onReceiveMsg");
    m_LuaHandler->Call(int(api::client::TO_CLIENT_TABLE_CHANGE_NOTIFY), std::string_view(content));
}

// An offset of 28800000 in the message becomes 28800 seconds, or 8 hours. It is set before the
// callback, so code run from there already has the right zone.
void EngineMsgHandler::HandleAuthResponse(const std::string& content) {
    const auto response = Protocol::Parse<api::gate::AuthenticationResponse>(content);
    // The field holds milliseconds, whatever its name says.
    TimeUtil::SetTimeZoneOffsetSeconds(int(float(response.time_zone_offset_seconds()) * 0.001f));
    m_AuthSuccessCallback();
}

void EngineMsgHandler::HandlePingResponse(const std::string& content) {
    const auto response = Protocol::Parse<api::gate::PingResponse>(content);
    // The delay comes in seconds: 0.25 gives 250 milliseconds and is cut to 30, so a slow answer
    // shifts the clock only a little.
    const int delay = std::clamp(int(m_Manager.GetNetDelay() * 1000), 0, kMostClockDelay);
    TimeUtil::UpdateServerTime(response.server_time_stamp() + delay);
}

}  // namespace halcyon
