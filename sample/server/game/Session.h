#pragma once

#include <functional>

#include "api/client/client_message.pb.h"
#include "protocol/Protocol.h"
#include "sample/server/game/Game.h"

namespace halcyon::practice {

class PracticeServer;

/// One client's connection to the game side. But for Serve, all is called under the server's lock. What one
/// request or one tick sends leaves in one frame.
class Session {
public:
    Session(PracticeServer& server, int socket);
    void Serve();  ///< until the connection ends

    void Send(int id, std::string content = {});
    void Send(int id, const google::protobuf::Message& message) { Send(id, Protocol::Write(message)); }
    /// Ends the request at hand, once. It comes by itself after the handler, with what that answers.
    void Complete(int errorId);
    void Flush();

    /// In a later tick, unless the connection has ended by then.
    void After(double seconds, std::function<void()> action);
    void Tick();

    Line& GetLine() { return m_Line; }

    PracticeServer& server;
    Game& game;
    Roles* roles = nullptr;  ///< of the account, once it is accepted
    Role* role = nullptr;    ///< once one has logged in
    Visit visit;
    std::string token;

private:
    bool Admit();
    void ReadFrames();
    void Authenticate(std::string_view frame);
    void Answer(std::string_view frame);

    const int m_Socket;
    Line m_Line;
    bool m_IsFirstFrame = true;
    std::int64_t m_Sequence = 0;  // of the request at hand
    bool m_IsCompleted = false;
    api::client::ClientOutboundMessages m_Frame;
    std::multimap<double, std::function<void()>> m_Later;  // by real time
};

}  // namespace halcyon::practice
