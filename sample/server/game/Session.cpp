/*
 * Carries one client's connection from its first byte to its end. ReadFrames turns bytes into
 * frames and handles them under the server's lock: the first goes to Authenticate, later ones to
 * Answer. Replies collect in m_Frame until Flush writes them out together, and delayed work waits
 * in m_Later for Tick. When the connection ends, the role keeps the token and the visit, from
 * which GoOn can resume in a new session.
 */
#include "sample/server/game/Session.h"

#include "api/client/gate.pb.h"
#include "engine/core/Clock.h"
#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "net/connection/Frames.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Gate.h"
#include "sample/server/game/Handlers.h"
#include "sample/server/web/Account.h"

namespace halcyon::practice {

using namespace api::client;

Session::Session(PracticeServer& server, int socket)
    : server(server), game(server.game), m_Socket(socket), m_Line(socket) {}

void Session::Serve() {
    if (!Admit()) return;
    try {
        ReadFrames();
    } catch (const Error&) {  // bytes that do not parse end the connection
    }
    // ReadFrames has let go of its lock by now, also when an Error ended it. The session must
    // leave the list before it is destroyed, since the list holds bare pointers.
    const std::lock_guard lock(server.mutex);
    if (role) role->left = {token, visit};
    std::erase(game.sessions, this);
}

bool Session::Admit() {
    const std::lock_guard lock(server.mutex);
    // With toRefuse at 2, the next two connections are turned away and the third is let in. A
    // refused one never joins the list, so Serve has nothing to undo.
    const bool isAccepted = game.toRefuse <= 0;
    server.Record("connections", isAccepted);
    if (isAccepted)
        game.sessions.push_back(this);
    else
        --game.toRefuse;
    return isAccepted;
}

void Session::ReadFrames() {
    SocketStream stream(m_Socket);
    FrameDecoder decoder;
    char buffer[16384];
    // Reading happens outside the lock, so a quiet client holds up nobody. The decoder outlives
    // each read because a frame may arrive in pieces.
    while (const std::size_t count = stream.Read(buffer)) {
        std::vector<RevPacket> frames;
        decoder.Feed({buffer, count}, frames);
        const std::lock_guard lock(server.mutex);
        for (const RevPacket& frame : frames) {
            std::exchange(m_IsFirstFrame, false) ? Authenticate(frame) : Answer(frame);
            Flush();
        }
    }
}

void Session::Authenticate(std::string_view frame) {
    const auto request = Protocol::Parse<api::gate::AuthenticationRequest>(frame);
    Json record;
    record["serverId"] = request.server_id();
    for (const auto& property : request.properties())
        record["properties"][property.key()] = property.value();
    server.Record("authentications", record);
    // Comes after the record, so a silent game still notes who tried.
    if (game.isSilent) return;

    token = request.token();
    const std::optional<std::string> account = FindAccount(server, token);
    if (account && request.server_id() == Game::kServerId) return Welcome(*this, *account);
    Complete(INVALID_AUTH_TOKEN);
    // The delay lets the refusal go out with the coming Flush before the line is cut.
    After(1, [this] { m_Line.Cut(); });  // a client drops what it has not handed out when the line ends
}

void Session::Answer(std::string_view frame) {
    const auto request = Protocol::Parse<ClientInboundMessage>(frame);
    Json record;
    record["id"] = int(request.message_id());
    record["sequence"] = request.sequence();
    record["content"] = ToBase64(request.content());
    server.Record("messages", record);
    // Until an account is accepted, messages are recorded but get no answer.
    if (game.isSilent || !roles) return;

    m_Sequence = request.sequence();
    m_IsCompleted = false;
    // An ordered failure is used up by one request and takes the handler's place, so the request
    // has no effect.
    const auto ordered = game.failures.extract(request.message_id());
    Complete(ordered ? ordered.mapped() : Handle(*this, request.message_id(), request.content()));
}

void Session::Complete(int errorId) {
    // A handler that has completed the request itself makes the later call do nothing. Without a
    // sequence, success goes unsaid, but an error is still sent: a refused login has sequence 0.
    if (std::exchange(m_IsCompleted, true) || (m_Sequence <= 0 && errorId == OK)) return;
    RequestCompletedMessage completion;
    completion.set_error_id(ErrorId(errorId));
    completion.set_sequence(m_Sequence);
    Send(TO_CLIENT_REQUEST_COMPLETED, completion);
}

void Session::Send(int id, std::string content) {
    ClientOutboundMessage& message = *m_Frame.add_messages();
    message.set_message_id(MessageId(id));
    message.set_content(std::move(content));
}

void Session::Flush() {
    if (!m_Frame.messages().empty() && !game.isSilent)
        m_Line.Write(SendPacket(m_Frame).getBytes(), game.pace);
    // Cleared in silence too, so nothing held back comes out later.
    m_Frame.Clear();
}

void Session::After(double seconds, std::function<void()> action) {
    m_Later.emplace(Clock::RealTime() + seconds, std::move(action));
}

void Session::Tick() {
    const double now = Clock::RealTime();
    // Each entry is taken out before it runs, so an action may itself call After.
    while (!m_Later.empty() && m_Later.begin()->first <= now)
        m_Later.extract(m_Later.begin()).mapped()();
    LookAround(*this);
    Flush();
    m_Line.Tick();
}

}  // namespace halcyon::practice
