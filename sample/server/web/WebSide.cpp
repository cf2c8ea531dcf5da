/*
 * Serves the web requests of one connection, one after the other. Decide holds the server's lock
 * while it records a request, looks for a mishap ordered for its path and, where needed, gets the
 * usual reply from the function for its folder. Sending, stalling and the hook before a cut happen
 * after the lock is released, so a slow client does not hold up the others.
 */
#include "sample/server/web/WebSide.h"

#include "engine/core/Error.h"
#include "sample/server/Orders.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/web/Account.h"

namespace halcyon::practice {
namespace {

constexpr std::size_t kLongestRecordedBody = 4096;

WebReply TakeOrder(PracticeServer& server, const WebCall& call) {
    // The last part of the path names the order, and the body, if there is one, holds its
    // arguments.
    const Json answer = Obey(server, call.path.substr(call.path.rfind('/') + 1),
                             call.body.empty() ? Json() : Json::Parse(call.body));
    return {.body = answer ? answer.Write() : "{}"};
}

WebReply Mirror(PracticeServer& server, const WebCall& call) {
    // Drops the mirror's own folder: "/a/x/y" and "/b/x/y" both look for "x/y".
    const auto file = server.web.mirrored.find(call.path.substr(call.path.find('/', 1) + 1));
    return file == server.web.mirrored.end() ? WebReply{404} : WebReply{200, file->second};
}

constexpr struct {
    std::string_view folder;
    WebReply (*answer)(PracticeServer& server, const WebCall& call);
} kFolders[] = {
    {"/practice/", TakeOrder}, {"/account/", AnswerAccountCall}, {"/a/", Mirror}, {"/b/", Mirror}};

WebReply Answer(PracticeServer& server, const WebCall& call) {
    try {
        for (const auto& [folder, answer] : kFolders)
            if (call.path.starts_with(folder)) return answer(server, call);
    } catch (const Error& error) {
        // An Error thrown by an answer becomes a reply, so the connection goes on.
        return {400, error.Message()};
    }
    return {404};
}

/// The reply, and what happens to it.
Mishap Decide(PracticeServer& server, const WebCall& call) {
    const std::lock_guard lock(server.mutex);
    if (!call.path.starts_with("/practice/"))
        server.Record("requests", Json::OfMembers({{"method", call.method},
                                                   {"path", call.path},
                                                   {"query", call.query},
                                                   {"body", call.body.substr(0, kLongestRecordedBody)}}));
    Mishap mishap;
    if (const auto ordered = server.web.mishaps.find(call.path);
        ordered != server.web.mishaps.end() && ordered->second.count != 0) {
        // The copy is taken before the count goes down. A count of 2 covers two requests and then
        // rests at 0, which no longer matches; one below 0 is not changed and covers all.
        mishap = ordered->second;
        if (mishap.count > 0) --ordered->second.count;
    }
    // A mishap that only cuts still needs the usual reply. After this, the reply is set unless the
    // mishap stalls, which ServeWeb relies on.
    if (!mishap.reply && !mishap.stalls) mishap.reply = Answer(server, call);
    return mishap;
}

}  // namespace

void ServeWeb(PracticeServer& server, Stream& stream, int socket) {
    while (const std::optional<WebCall> call = WebCall::Read(stream)) {
        const Mishap outcome = Decide(server, *call);
        if (outcome.stalls) return LocalServer::WaitForTheEnd(socket);
        // The head announces the full size of the body even when less of it follows, so the client
        // can tell that bytes are missing.
        stream.Write(outcome.reply->Head() +
                     outcome.reply->body.substr(0, outcome.cutAfter.value_or(std::string::npos)));
        if (outcome.beforeCut) outcome.beforeCut(socket);
        if (outcome.cutAfter) return;
    }
}

}  // namespace halcyon::practice
