/*
 * Fills the world with creatures, moves them by the clock and tells each client about those near
 * its role. Each session's visit.seen is the record of what its client has been shown: LookAround
 * adds and removes ids there, and TellWatchers sends news of a creature only to sessions that have
 * its id. A creature's place isn't stored but worked out from its walk for a given time, so
 * messages are needed only when a walk starts or stops. GetCreatures makes all of them at the
 * first request.
 */
#include "sample/server/game/Creatures.h"

#include <algorithm>
#include <utility>

#include "api/client/team.pb.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "sample/server/game/Tables.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

constexpr std::uint64_t kLeaderId = 9'000'001;  // the others follow; none is a key of "sceneDynamicObject"
constexpr int kMeadow = 1, kWood = 2, kPuddle = 2001, kMossback = 2002, kPlantType = 7, kOskar = 1;
constexpr std::int64_t kRestMs = 2500, kTalkMs = 6000;
constexpr double kAnswerSeconds = 1.2;
// Each has a wider limit for the way back, so that nothing flickers on the edge.
constexpr float kComesIntoSight = 19, kGoesOutOfSight = 21, kNotices = 2.5f, kForgets = 4;
enum AiState { kIdle = 1, kAlert = 3 };

constexpr struct {
    int row, level, hp, sceneGroup;
    float speed;
    Vector2 from, to;
} kMonsters[] = {
    {kPuddle, 2, 60, kMeadow, 1.2f, {-4, -3.8f}, {-8, -4.6f}},
    {kPuddle, 3, 80, kMeadow, 1.0f, {-12, -4}, {-9, -7}},
    {kMossback, 9, 900, kWood, 0.8f, {-12, 2.5f}, {-6, 2.5f}},
};

Creature& Add(Game& game, int sceneGroup, Vector2 from, Vector2 to, float speed) {
    Creature& creature = game.creatures.emplace_back();
    // The size already counts the new one: the leader gets 9'000'001, the three monsters the next
    // three ids, the mercenary 9'000'005, and the plants those after it.
    creature.id = kLeaderId + game.creatures.size() - 1;
    creature.sceneGroup = sceneGroup;
    creature.walk = Walk(from, speed);
    // It starts out standing at its goal. GoToAndFro swaps the two ends to set off, and equal ends
    // mean that it stays where it is.
    creature.goal = from;
    creature.otherEnd = to;
    return creature;
}

void AddMonsters(Game& game) {
    for (const auto& monster : kMonsters) {
        auto& detail = Add(game, monster.sceneGroup, monster.from, monster.to, monster.speed).detail;
        detail.set_force_id(Game::kMonstersForce);
        detail.mutable_summary()->set_hp(monster.hp);
        detail.mutable_summary()->set_max_hp(monster.hp);
        detail.mutable_npc_summary()->set_static_id(monster.row);
        detail.mutable_npc_summary()->set_is_monster(true);
        detail.mutable_npc_summary()->set_level(unsigned(monster.level));
    }
}

void AddMercenary(Game& game) {
    auto& detail = Add(game, kWood, {-16, 1}, {-16, 1}, 4.5f).detail;
    detail.set_force_id(Game::kPlayersForce);
    detail.mutable_summary()->set_hp(400);
    detail.mutable_summary()->set_max_hp(400);
    detail.mutable_mercenary_summary()->set_static_id(kOskar);
    detail.mutable_mercenary_summary()->set_level(9);
}

void AddPlants(Game& game) {
    for (const Row& row : GetRows("sceneDynamicObject")) {
        // A plant's row names only a group, so its scene is the one whose row has the same group.
        // A plant without such a scene is left out.
        const Row* scene = FindRow("scene", row.Int("dynamicObjectGroup"), "dynamicObjectGroup");
        if (!scene || row.Int("type") != kPlantType) continue;
        const Vector2 place = row.Point("coordinate");
        Creature& plant = Add(game, scene->Int("sceneID"), place, place, 1);
        plant.detail.mutable_wild_dig_summary()->set_dynamic_object_id(row.Int("key"));
    }
}

// A deque leaves its elements in place when it grows at the end. Timers rely on this, as they hold
// pointers and references to creatures.
std::deque<Creature>& GetCreatures(Game& game) {
    if (game.creatures.empty()) {
        // The leader must come first to get the id kLeaderId, by which Say and FindLeader look it
        // up without a test for null.
        Add(game, kMeadow, {-4, -1.5f}, {4, -1.5f}, 2.5f).detail =
            DescribeRole({.name = "Robin", .gender = 1, .level = 12, .fashion = {1, 6, 8}});
        AddMonsters(game);
        AddMercenary(game);
        AddPlants(game);
    }
    return game.creatures;
}

api::scene::AOICreatureDetail Describe(const Creature& creature) {
    // A copy, because the walk is described for this very moment and would be out of date if it
    // were kept in the creature.
    api::scene::AOICreatureDetail detail = creature.detail;
    *detail.mutable_summary()->mutable_aoimovenotify() =
        creature.walk.Describe(creature.id, Clock::UtcMilliseconds());
    return detail;
}

void TellWatchers(Game& game, const Creature& creature, int id, const google::protobuf::Message& message) {
    for (Session* session : game.sessions)
        if (session->visit.seen.contains(creature.id)) session->Send(id, message);
}

bool IsWithin(float distance, const Session& session, const Creature& creature) {
    const std::int64_t now = Clock::UtcMilliseconds();
    // Whoever is gone is within no distance. That is how LookAround takes a beaten monster out of
    // sight and later brings it back.
    return !creature.isGone && session.visit.hasEntered && session.role->sceneGroup == creature.sceneGroup &&
           (session.role->walk.PlaceAt(now) - creature.walk.PlaceAt(now)).Length() <= distance;
}

void TellStep(Game& game, Creature& creature, std::int64_t now) {
    // This is what the watchers were last told, not what is true now: it stays set after a walk
    // has run out, until the next TellStep.
    creature.isWalking = creature.walk.IsMovingAt(now);
    TellWatchers(game, creature, TO_CLIENT_AOI_MOVE_NOTIFY, creature.walk.Describe(creature.id, now));
}

void Forget(Session& session, const Creature& creature) {
    // A client is told of a leaving only if it was told of the coming, and only once.
    if (session.visit.seen.erase(creature.id) == 0) return;
    api::Int64Wrapper id;
    id.set_val(std::int64_t(creature.id));
    session.Send(TO_CLIENT_AOI_LEAVE_NOTIFY, id);
}

/// A monster stands and stares while a player is close.
void Watch(Game& game, Creature& monster, std::int64_t now) {
    const auto isClose = [&](Session* session) {
        // At a distance of 3 a calm monster stays calm and an alert one stays alert, so a player
        // who shifts about there causes no messages.
        return IsWithin(monster.isAlert ? kForgets : kNotices, *session, monster);
    };
    if (std::ranges::any_of(game.sessions, isClose) == monster.isAlert) return;
    monster.isAlert = !monster.isAlert;
    HoldStill(game, monster);
    api::scene::MonsterAiStateNotify notify;
    notify.set_uid(monster.id);
    notify.set_state(monster.isAlert ? kAlert : kIdle);
    TellWatchers(game, monster, TO_CLIENT_MONSTER_AI_STATE_NOTIFY, notify);
}

void GoToAndFro(Game& game, Creature& creature, std::int64_t now) {
    if (creature.walk.IsMovingAt(now) || creature.goal == creature.otherEnd) return;
    // The walk has run out but its end hasn't been told. This happens once for each arrival, since
    // TellStep clears the flag, and the rest of 2.5 seconds starts here.
    if (creature.isWalking) {
        creature.restsUntil = now + kRestMs;
    } else if (now >= creature.restsUntil) {
        // The first monster stands at its goal x = -4 with the other end at -8. After the swap it
        // walks to -8, and -4 waits for the way back.
        std::swap(creature.goal, creature.otherEnd);
        creature.walk.Start(creature.goal, now);
    } else {
        return;
    }
    TellStep(game, creature, now);
}

}  // namespace

// Leaves goal and otherEnd as they are, so the creature's own route isn't changed by this.
void WalkTo(Game& game, Creature& creature, Vector2 place) {
    const std::int64_t now = Clock::UtcMilliseconds();
    creature.walk.Start(place, now);
    TellStep(game, creature, now);
}

void HoldStill(Game& game, Creature& creature) {
    // Goes by what was told and not by the clock, so a walk that ran out unnoticed is still
    // reported, and one who stands causes no message.
    if (!creature.isWalking) return;
    const std::int64_t now = Clock::UtcMilliseconds();
    creature.walk.Stop(now);
    TellStep(game, creature, now);
}

void MoveCreatures(Game& game) {
    const std::int64_t now = Clock::UtcMilliseconds();
    for (Creature& creature : game.creatures) {
        if (creature.fellAt != 0) continue;
        // Watch comes first: a monster that turns alert in this tick doesn't set off in the same
        // tick.
        if (creature.detail.has_npc_summary()) Watch(game, creature, now);
        if (!creature.isAlert) GoToAndFro(game, creature, now);
    }
}

void LookAround(Session& session) {
    if (!session.visit.hasEntered) return;
    for (const Creature& creature : GetCreatures(session.game)) {
        const bool wasSeen = session.visit.seen.contains(creature.id);
        // At a distance of 20 nothing changes: one already in sight stays until 21, and one not
        // yet in sight must come within 19.
        if (IsWithin(wasSeen ? kGoesOutOfSight : kComesIntoSight, session, creature) == wasSeen) continue;
        if (wasSeen) {
            Forget(session, creature);
        } else {
            session.visit.seen.insert(creature.id);
            session.Send(TO_CLIENT_AOI_ENTER_NOTIFY, Describe(creature));
        }
    }
}

void ForgetCreatures(Session& session) {
    for (const Creature& creature : session.game.creatures)
        Forget(session, creature);
}

// Sends the same message as for one who comes into sight, but only to those who see it already.
void ShowCreature(Game& game, const Creature& creature) {
    TellWatchers(game, creature, TO_CLIENT_AOI_ENTER_NOTIFY, Describe(creature));
}

void HideCreature(Game& game, const Creature& creature) {
    for (Session* session : game.sessions)
        Forget(*session, creature);
}

Creature* FindCreature(Game& game, std::uint64_t id) {
    std::deque<Creature>& creatures = GetCreatures(game);
    const auto found = std::ranges::find(creatures, id, &Creature::id);
    return found == creatures.end() ? nullptr : &*found;
}

const Row* FindLine(int sceneGroup, int line) {
    for (const Row& row : GetRows("scene"))
        if (row.Int("sceneID") == sceneGroup && row.Int("lineId") == line) return &row;
    return nullptr;
}

int GetSceneId(int sceneGroup, int line) {
    const Row* row = FindLine(sceneGroup, line);
    if (!row) throw Error("There is no scene group " + std::to_string(sceneGroup));
    return row->Int("key");
}

ErrorId Say(Session& session, const api::chat::SenderChatMessage& message) {
    api::chat::ReceiverChatMessage heard;
    heard.set_uid(session.role->uid);
    heard.set_channel_type(message.channel_type());
    heard.set_content(message.content());
    session.Send(CHAT_MESSAGE_NOTIFY, heard);
    // One who doesn't have the leader in sight gets no answer.
    if (!session.visit.seen.contains(kLeaderId)) return OK;

    Creature& other = *FindCreature(session.game, kLeaderId);
    HoldStill(session.game, other);
    // Standing still isn't enough, as GoToAndFro would set off again once an earlier rest is over.
    // This keeps the leader there for six seconds.
    other.restsUntil = Clock::UtcMilliseconds() + kTalkMs;
    heard.set_uid(kLeaderId);
    // The answer has the same channel and words under the leader's id. It is captured by copy,
    // because it is sent after this function has returned.
    AfterInScene(session, kAnswerSeconds, [&session, heard] { session.Send(CHAT_MESSAGE_NOTIFY, heard); });
    return OK;
}

ErrorId FindLeader(Session& session, const EmptyMsg&) {
    const Creature& leader = *FindCreature(session.game, kLeaderId);
    const Vector2 place = leader.walk.PlaceAt(Clock::UtcMilliseconds());
    api::team::TeamFollowInfoResponse response;
    response.set_sceneid(GetSceneId(leader.sceneGroup));
    response.set_posx(place.x);
    response.set_posy(place.y);
    session.Send(TEAM_GET_FOLLOW_INFO_RESPONSE, response);
    return OK;
}

}  // namespace halcyon::practice
