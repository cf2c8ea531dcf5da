/*
 * Gives the rest of the game and its scripts static access to one NetworkManager and one
 * RequestSequence. Init creates the manager and must come before any call that uses it. All ways
 * of sending end in SendByteString, which wraps the encoded content in an envelope; those with a
 * callback first register it and send its sequence number along. EngineMsgHandler later uses that
 * number to complete the request.
 */
#include "online/FacadeNet.h"

#include "api/client/client_message.pb.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/SceneObject.h"
#include "framework/text/OptionalText.h"
#include "online/NetworkManager.h"
#include "online/UI_NetBusy.h"
#include "protocol/Protocol.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon {
namespace {

// Empty until Init has run; apart from Init and GetManager, the methods that use it do so without
// a test.
Ref<NetworkManager> g_Manager;

void SendByteString(int messageId, std::string content, std::int64_t sequence, bool showMask) {
    if (showMask) UI_NetBusy::Show();
    api::client::ClientInboundMessage envelope;
    envelope.set_message_id(api::client::MessageId(messageId));
    envelope.set_content(std::move(content));
    // 0 stands for a message that awaits no completion; EngineMsgHandler completes only numbers
    // above it.
    envelope.set_sequence(sequence);
    g_Manager->Send(SendPacket(envelope));
}

// Scripts hand in a ScriptMessage, or its bytes, which may be missing.

void SendScriptMsg(int id, const ScriptMessage& message, bool showMask) {
    FacadeNet::SendMsg(id, message.GetMessage(), showMask);
}
void SendScriptBytes(int id, OptionalText content, bool showMask) {
    FacadeNet::SendBytes(id, content, showMask);
}
void RequestScriptMsg(int id, const ScriptMessage& message, FacadeNet::WhenCompleted callback, Value param,
                      bool showMask) {
    FacadeNet::SendMsgWithCallback(id, message.GetMessage(), std::move(callback), std::move(param), showMask);
}
void RequestScriptBytes(int id, OptionalText content, FacadeNet::WhenCompleted callback, Value param,
                        bool showMask) {
    FacadeNet::SendBytesWithCallback(id, content, std::move(callback), std::move(param), showMask);
}

}  // namespace

void FacadeNet::Init() {
    // Further calls keep the existing manager, with its connection and listeners.
    if (g_Manager) return;
    const Ref<SceneObject> object = SceneObject::New("NqNetworkManager");
    // The connection has to last when the game changes scenes.
    object->SurviveSceneLoads();
    g_Manager = object->AddComponent<NetworkManager>();
}

Ref<NetworkManager> FacadeNet::GetManager() {
    return g_Manager;
}

Ptr<RequestSequence> FacadeNet::getRequestSequence() {
    // Made at the first call and never destroyed, so it can still be used while the program shuts
    // down.
    static auto& requests = *new Ptr<RequestSequence>(Make<RequestSequence>());
    return requests;
}

void FacadeNet::Connect(const std::string& address, std::string token, int serverId) {
    // If the manager turns the attempt down, the login data and the waiting requests stay as they
    // were.
    if (!g_Manager->Connect(address)) return;
    g_Manager->SetAuthInfo(std::move(token), serverId);
    // Callbacks registered for the former connection must not be matched with answers from the new
    // one.
    getRequestSequence()->reset();
}
void FacadeNet::CloseConnect() {
    // Starts the requests afresh here as well, so none registered before the closing is still
    // awaited.
    getRequestSequence()->reset();
    g_Manager->CloseConnect();
}
void FacadeNet::SetConnectSuccessCallback(Callback<void()> callback) {
    g_Manager->SetConnectSuccessCallback(std::move(callback));
}
void FacadeNet::SetDisconnectCallback(Callback<void(int)> callback) {
    g_Manager->SetDisconnectCallback(std::move(callback));
}
float FacadeNet::GetNetDelay() {
    return g_Manager->GetNetDelay();
}

// The manager's own dispatcher, not a copy: listeners added here and through AddListener share it.
XEventDispatcher& FacadeNet::Messages() {
    return g_Manager->GetMessages();
}
void FacadeNet::AddListener(int messageId, const Listener& listener) {
    Messages().AddListener(messageId, listener);
}
void FacadeNet::RemoveListener(int messageId, const Listener& listener) {
    Messages().RemoveListener(messageId, listener);
}
void FacadeNet::RemoveAllListener() {
    // Clears the whole dispatcher, including listeners that others have added through Messages().
    Messages().ClearEvent();
}

void FacadeNet::SendMsg(int messageId, bool showMask) {
    // A message without content still travels in an envelope, with its id alone.
    SendByteString(messageId, {}, 0, showMask);
}
void FacadeNet::SendMsg(int messageId, const Message& message, bool showMask) {
    SendByteString(messageId, Protocol::Write(message), 0, showMask);
}
void FacadeNet::SendBytes(int messageId, std::string_view content, bool showMask) {
    // Copies the bytes, so the caller's buffer is needed only during the call.
    SendByteString(messageId, std::string(content), 0, showMask);
}
void FacadeNet::SendMsgWithCallback(int messageId, const Message& message, WhenCompleted callback,
                                    Value param, bool showMask) {
    // The encoded text is a temporary that lives until this call returns, which is enough because
    // the callee copies it.
    SendBytesWithCallback(messageId, Protocol::Write(message), std::move(callback), std::move(param),
                          showMask);
}
void FacadeNet::SendBytesWithCallback(int messageId, std::string_view content, WhenCompleted callback,
                                      Value param, bool showMask) {
    // Registered before sending, since the number it returns has to travel in the envelope, and so
    // that the request is known before an answer can arrive.
    const std::int64_t sequence =
        getRequestSequence()->addRequest(messageId, std::move(callback), std::move(param));
    SendByteString(messageId, std::string(content), sequence, showMask);
}

HALCYON_DESCRIBE(FacadeNet) {
    // The values behind a function stand in for its last parameters: SendMsgWithCallback may omit
    // param and showMask, SendBytes its content and showMask. One script name covers several
    // signatures, so a ScriptMessage and plain bytes can be passed alike.
    type.Method("Init", &FacadeNet::Init)
        .Method("Connect", &FacadeNet::Connect)
        .Method("CloseConnect", &FacadeNet::CloseConnect)
        .Method("SetConnectSuccessCallback", &FacadeNet::SetConnectSuccessCallback)
        .Method("SetDisconnectCallback", &FacadeNet::SetDisconnectCallback)
        .Method("AddListener", &FacadeNet::AddListener)
        .Method("RemoveListener", &FacadeNet::RemoveListener)
        .Method("RemoveAllListener", &FacadeNet::RemoveAllListener)
        .Method("SendMsg", Overload<int, bool>(&FacadeNet::SendMsg), false)
        .Method("SendMsg", &SendScriptMsg, false)
        .Method("SendMsg", &SendScriptBytes, false)
        .Method("SendBytes", &SendScriptBytes, nullptr, false)
        .Method("SendMsgWithCallback", &RequestScriptMsg, nullptr, false)
        .Method("SendMsgWithCallback", &RequestScriptBytes, nullptr, false)
        .Method("SendBytesWithCallback", &RequestScriptBytes, nullptr, false)
        .Method("GetNetDelay", &FacadeNet::GetNetDelay)
        .Method("getRequestSequence", &FacadeNet::getRequestSequence);
}

}  // namespace halcyon
