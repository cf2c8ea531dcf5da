/*
 * Answers what a role asks of the fixed objects around it. TriggerObject and Talk first pass
 * Check, which holds the request against the object's table row, the role's scene and its
 * distance. Gathering is spread over time: Gather marks the role as busy and schedules Harvest,
 * which takes one dig from the plant and hands out the berries, and RegrowPlants fills the plant
 * up in a later tick. The count of digs lives in the creature's own detail, so the number shown to
 * clients is also the one checked.
 */
#include "sample/server/game/Objects.h"

#include <algorithm>
#include <array>

#include "engine/core/Clock.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Gate.h"
#include "sample/server/game/Tables.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

enum Function { kTalk = 1, kTransport = 3, kGather = 6, kPlotState = 9 };

constexpr float kSlack = 2;  // the client is a little ahead of what is known here
constexpr int kBramblesTag = 1;
constexpr int kPicking = 3;  // a key of "deviceInteract"
constexpr int kNellsStory = 1001;
constexpr std::int64_t kRegrowMs = 15000;

// The rows of one scene group share a sceneID, and the first of them decides.
bool IsInSceneOf(const Role& role, const Row& object) {
    return FindRow("scene", role.sceneGroup, "sceneID")->Int("dynamicObjectGroup") ==
           object.Int("dynamicObjectGroup");
}

/// Whether the role may ask that of the object.
ErrorId Check(const Session& session, int objectId, int function, int parameter) {
    const Row* object = FindRow("sceneDynamicObject", objectId);
    // Both numbers must match the row exactly, so "3|12" answers function 3 with parameter 12 and
    // nothing else. A cell of "-1" is an empty list and matches no request.
    if (!object || object->Numbers("answerFunction") != std::vector{float(function), float(parameter)})
        return CAN_NOT_FIND_DYNAMIC_SCENE_OBJECT;
    const Role& role = *session.role;
    // Comes before the distance, as coordinates of different scenes can't be compared.
    if (!session.visit.hasEntered || !IsInSceneOf(role, *object)) return DYNAMIC_OBJECT_NOT_IN_SCENE;
    const float distance =
        (role.walk.PlaceAt(Clock::UtcMilliseconds()) - object->Point("coordinate")).Length();
    // With a radius of 3, a role 4.9 away is still heard and one 5.1 away is not.
    return distance > object->Numbers("answerRadius").at(0) + kSlack ? DYNAMIC_OBJECT_TOO_FAR : OK;
}

// Within the scene the visit goes on, and with it whatever AfterInScene has pending. Another scene
// begins a new visit, which drops that.
ErrorId Transport(Session& session, const Row& transport) {
    const int group = transport.Int("sceneId");
    if (group == session.role->sceneGroup)
        Teleport(session, transport.Point("coordinate"));
    else
        SendToScene(session, group, transport.Point("coordinate"));
    return OK;
}

// Runs when the picking time is over. The role is freed and shown first, so it may start on the
// next plant.
void Harvest(Session& session, Creature& plant) {
    Role& role = *session.role;
    role.interaction = {};
    ShowRole(session);

    api::scene::AOIWildDigSummary& state = *plant.detail.mutable_wild_dig_summary();
    // Two roles may both have begun on the last dig; the count stops at 0 for the second.
    state.set_digcount(std::max(state.digcount() - 1, 0));
    // Set anew by each harvest, so the wait runs from the last one, not the first.
    state.set_refresh_finish_time(Clock::UtcMilliseconds() + kRegrowMs);
    ShowCreature(session.game, plant);

    api::scene::DropAoiShowNotify notify;
    notify.set_scenedynamicobjectid(state.dynamic_object_id());
    SendDrop(session, notify, plant.goal, kBerries, 3);
}

// The dig is taken in Harvest, not here: a role that leaves the scene while picking costs the
// plant nothing.
ErrorId Gather(Session& session, int objectId) {
    // A creature without a dig summary reads as object 0 here, so it needs no test of its own.
    const auto plant = std::ranges::find(session.game.creatures, objectId, [](const Creature& creature) {
        return creature.detail.wild_dig_summary().dynamic_object_id();
    });
    if (plant == session.game.creatures.end()) return INVALID_WILD_DIG;
    // The interaction stays set until Harvest or a change of scene clears it, so a second request
    // meanwhile is refused.
    if (session.role->interaction.id != 0) return PLAYER_WILD_DIG_CD;
    if (plant->detail.wild_dig_summary().digcount() < 1) return NO_WILD_DIG_COUNT;

    session.role->interaction = {kPicking, plant->id, Clock::UtcMilliseconds()};
    ShowRole(session);
    // The table has milliseconds: 2500 becomes 2.5 seconds. The action holds the plant by
    // reference and relies on it staying in place among the creatures until then.
    AfterInScene(session, FindRow("deviceInteract", kPicking)->Int("lastTime") / 1000.0,
                 [&session, &plant = *plant] { Harvest(session, plant); });
    return OK;
}

}  // namespace

ErrorId TriggerObject(Session& session, const api::scene::TriggerObjectFunRequest& request) {
    if (request.funtype() == kPlotState) return OK;  // nothing here depends on stories
    if (const ErrorId error = Check(session, request.dynamicobjectid(), request.funtype(), request.funid()))
        return error;
    // Check has matched this id with the object's own row, so the transport is one the tables
    // name, not one the client made up.
    if (request.funtype() == kTransport) return Transport(session, *FindRow("transport", request.funid()));
    return request.funtype() == kGather ? Gather(session, request.dynamicobjectid()) : OK;
}

ErrorId Talk(Session& session, const api::scene::NpcTalkRequest& request) {
    if (const ErrorId error = Check(session, int(request.npcuid()), kTalk, request.talkid())) return error;
    api::scene::MapFilterFlags notify;
    // The bit is added to those already set, so talking again changes nothing. EnterScene sends
    // the same flags with every prepared scene.
    notify.set_flags(session.role->mapFlags |= 1 << kBramblesTag);
    session.Send(TO_CLIENT_MAP_FILTER_FLAGS_NOTIFY, notify);
    return OK;
}

ErrorId FinishStory(Session& session, const api::Int32Wrapper& story) {
    // The shell in the bag is itself the record of the gift.
    if (story.val() == kNellsStory && !session.role->bag.contains(kShell)) GiveItem(session, kShell, 1);
    return OK;
}

bool IsInBasket(const Role& role, Vector2 place) {
    constexpr Vector2 kBasket{1.4f, 0};  // as seen from the balloon's place
    constexpr float kWidth = 0.6f;
    // For a balloon at (10, 5) the basket's middle is (11.4, 5): (11.9, 5) is inside, (12.1, 5) is
    // not.
    return std::ranges::any_of(std::array{100202, 100203}, [&](int balloon) {
        const Row& row = *FindRow("sceneDynamicObject", balloon);
        return IsInSceneOf(role, row) && (row.Point("coordinate") + kBasket - place).Length() < kWidth;
    });
}

void SendDrop(Session& session, api::scene::DropAoiShowNotify notify, Vector2 place, int item, int count) {
    const Role& role = *session.role;
    notify.set_pos_x(place.x);
    notify.set_pos_y(place.y);
    api::scene::DropAoiUnitShowInfo& share = *notify.add_data();
    share.set_uid(role.uid);
    share.set_rolename(role.name);
    api::scene::DropAoiShowInfo& drop = *share.add_drops();
    drop.set_id(item);
    drop.set_drop_num(count);
    drop.set_quality(FindRow("item", item)->Int("itemQuality"));
    session.Send(TO_CLIENT_DROP_AOI_SHOW_NOTIFY, notify);
    GiveItem(session, item, count);
}

void RegrowPlants(Game& game) {
    for (Creature& plant : game.creatures) {
        if (!plant.detail.has_wild_dig_summary()) continue;
        api::scene::AOIWildDigSummary& state = *plant.detail.mutable_wild_dig_summary();
        const int full = FindRow("wildeDig", state.dynamic_object_id())->Int("digNum");
        // A full plant is passed over, so its creature is shown once per regrowth and not in each
        // tick. The refill is complete: with a digNum of 3, a plant at 1 goes straight to 3.
        if (state.digcount() == full || Clock::UtcMilliseconds() < state.refresh_finish_time()) continue;
        state.set_digcount(full);
        ShowCreature(game, plant);
    }
}

}  // namespace halcyon::practice
