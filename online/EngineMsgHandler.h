#pragma once

#include <set>

#include "engine/script/ScriptObjects.h"

namespace halcyon {

class NetworkManager;

/// The four messages that the connection understands itself: completions, table changes, and the answers to
/// the authentication and to a ping. Listeners get them afterwards, like all others.
class EngineMsgHandler {
public:
    explicit EngineMsgHandler(const NetworkManager& manager) : m_Manager(manager) {}

    static std::set<int> GetIds();
    void OnReceiveMsg(int messageId, const std::string& content);
    void SetAuthCallback(Callback<void()> callback) { m_AuthSuccessCallback = std::move(callback); }

private:
    struct Handler {
        int id;
        void (EngineMsgHandler::*handle)(const std::string& content);
    };
    static const Handler kHandlers[];

    void HandleCompletion(const std::string& content);
    void HandleTableChange(const std::string& content);
    void HandleAuthResponse(const std::string& content);
    void HandlePingResponse(const std::string& content);

    const NetworkManager& m_Manager;
    Ptr<ScriptFunction> m_LuaHandler;
    Callback<void()> m_AuthSuccessCallback;
};

}  // namespace halcyon
