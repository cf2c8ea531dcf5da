#include "sample/server/game/Handlers.h"

#include "sample/server/game/Gate.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

template <class Request>
ErrorId Call(ErrorId (*handler)(Session&, const Request&), Session& session, std::string_view content) {
    return handler(session, Protocol::Parse<Request>(content));
}

/// A handler takes its request parsed.
template <auto Handler>
ErrorId Parsed(Session& session, std::string_view content) {
    return Call(Handler, session, content);
}

constexpr struct {
    MessageId id;
    ErrorId (*handle)(Session& session, std::string_view content);
} kHandlers[] = {
    {CLIENT_PING_REQUEST, Parsed<Ping>},
    {CLIENT_CREATE_ROLE, Parsed<CreateRole>},
    {CLIENT_ROLE_LOGIN, Parsed<LogRoleIn>},
};

}  // namespace

int Handle(Session& session, int messageId, std::string_view content) {
    for (const auto& [id, handle] : kHandlers) {
        if (id != messageId) continue;
        return id > GATE_MESSAGE_END && !session.role ? ROLE_NOT_LOGIN : handle(session, content);
    }
    return OK;
}

}  // namespace halcyon::practice
