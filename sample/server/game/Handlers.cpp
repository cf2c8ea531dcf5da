/*
 * Routes each client message to the function that answers it. Handle looks the id up in kHandlers,
 * and the entry found there parses the content into the handler's own request type and calls it.
 * The error id that comes back completes the request, so a new message needs one more entry in the
 * table and a handler of the same shape.
 */
#include "sample/server/game/Handlers.h"

#include "sample/server/game/Creatures.h"
#include "sample/server/game/Fight.h"
#include "sample/server/game/Gate.h"
#include "sample/server/game/Home.h"
#include "sample/server/game/Mercenary.h"
#include "sample/server/game/Objects.h"
#include "sample/server/game/World.h"
#include "sample/server/game/Yard.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

// Request is deduced from the handler's signature, so a table entry names only the function and
// cannot disagree with it about the type.
template <class Request>
ErrorId Call(ErrorId (*handler)(Session&, const Request&), Session& session, std::string_view content) {
    return handler(session, Protocol::Parse<Request>(content));
}

/// A handler takes its request parsed.
template <auto Handler>
ErrorId Parsed(Session& session, std::string_view content) {
    return Call(Handler, session, content);
}

// Searched from the top, and the first match answers, so a second entry for an id would never be
// reached.
constexpr struct {
    MessageId id;
    ErrorId (*handle)(Session& session, std::string_view content);
} kHandlers[] = {
    {CLIENT_CAST_SKILL_REQUEST, Parsed<CastSkill>},
    {CLIENT_REVIVE, Parsed<Revive>},
    {HIRE_MERCENARY_REQUEST, Parsed<Hire>},
    {CLIENT_PING_REQUEST, Parsed<Ping>},
    {CLIENT_CREATE_ROLE, Parsed<CreateRole>},
    {CLIENT_DELETE_ROLE, Parsed<DeleteRole>},
    {CLIENT_ROLE_LOGIN, Parsed<LogRoleIn>},
    {CLIENT_ENTER_SCENE, Parsed<EnterScene>},
    {CLIENT_START_MOVE, Parsed<StartMove>},
    {CLIENT_INTERRUPT_MOVE, Parsed<InterruptMove>},
    {CLIENT_TRIGGER_OBJECT_FUN_REQUEST, Parsed<TriggerObject>},
    {CLIENT_NPC_TALK_REQUEST, Parsed<Talk>},
    {CLIENT_MISSION_CONDITION_PROGRESS_REQUEST, Parsed<FinishStory>},
    {CLIENT_MOUNT_REQUEST, Parsed<ChooseMount>},
    {CHAT_SEND_MESSAGE_REQUEST, Parsed<Say>},
    {TEAM_GET_FOLLOW_INFO_REQUEST, Parsed<FindLeader>},
    {HOME_ENTER_REQUEST, Parsed<GoToPlace>},
    {HOME_SCENE_EDIT_REQUEST, Parsed<EditHome>},
    {HOME_BUILDING_PRODUCE, Parsed<StartProducing>},
    {HOME_BUILDING_GET_PRODUCT, Parsed<TakeProduct>},
    {HOME_BUILDING_FINISH_REQUEST, Parsed<FinishHomeBuilding>},
    {HOME_BUILDING_UPGRADE_REQUEST, Parsed<UpgradeHomeBuilding>},
    {HOME_DEVELOP_RANGE_REQUEST, Parsed<DevelopRange>},
    {YARD_UPGRADE_BUILDING_REQUEST, Parsed<BuildInYard>},
    {YARD_GET_PRODUCED_REQUEST, Parsed<CollectInYard>},
};

}  // namespace

int Handle(Session& session, int messageId, std::string_view content) {
    for (const auto& [id, handle] : kHandlers) {
        if (id != messageId) continue;
        // Messages past the gate's range need a role, because handlers such as Hire read
        // session.role without a check. The refusal comes before the content is even parsed.
        return id > GATE_MESSAGE_END && !session.role ? ROLE_NOT_LOGIN : handle(session, content);
    }
    // A message without an entry completes as a success and has no effect.
    return OK;
}

}  // namespace halcyon::practice
