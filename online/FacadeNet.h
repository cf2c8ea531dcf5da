#pragma once

#include "framework/events/XEventDispatcher.h"
#include "online/RequestSequence.h"

namespace google::protobuf {
class Message;
}

namespace halcyon {

class NetworkManager;

/// How the game and its scripts talk to the game server; the rules of the line stand in NetworkManager.h.
///
///     FacadeNet::SendMsg(api::client::CLIENT_ROLE_LOGIN, request);
///
/// `showMask` raises the busy overlay. Without a line a message is dropped in silence; its overlay and its
/// waiting callback stay.
class FacadeNet {
    HALCYON_PLAIN(FacadeNet)
    using Message = google::protobuf::Message;
    using Listener = XEventDispatcher::Listener;  ///< gets the content's bytes
    using WhenCompleted = RequestSequence::WhenCompleted;

    static void Init();
    static Ref<NetworkManager> GetManager();

    // Both drop the requests that wait, unless Connect is refused.
    static void Connect(const std::string& address, std::string token, int serverId);
    static void CloseConnect();
    static void SetConnectSuccessCallback(Callback<void()> callback);  ///< the server has accepted the token
    static void SetDisconnectCallback(Callback<void(int reason)> callback);

    static XEventDispatcher& Messages();
    static void AddListener(int messageId, const Listener& listener);
    static void RemoveListener(int messageId, const Listener& listener);
    static void RemoveAllListener();  ///< those of the modules too

    static void SendMsg(int messageId, bool showMask = false);
    static void SendMsg(int messageId, const Message& message, bool showMask = false);
    static void SendBytes(int messageId, std::string_view content, bool showMask = false);
    static void SendMsgWithCallback(int messageId, const Message& message, WhenCompleted callback,
                                    Value param = {}, bool showMask = false);
    static void SendBytesWithCallback(int messageId, std::string_view content, WhenCompleted callback,
                                      Value param = {}, bool showMask = false);

    static float GetNetDelay();  ///< seconds, one way
    static Ptr<RequestSequence> getRequestSequence();
};

}  // namespace halcyon
