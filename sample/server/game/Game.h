#pragma once

#include <cstdint>
#include <deque>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "sample/server/game/Line.h"
#include "sample/server/game/Walk.h"

namespace com::brindle::halcyon::api::home {
class HomeSceneInfoNotify;
class YardSceneInfoNotify;
}  // namespace com::brindle::halcyon::api::home

namespace halcyon::practice {

class Session;

/// A role's stay in one scene, as its client was told of it.
struct Visit {
    int number = 0;
    bool hasEntered = false;       ///< the client has its level
    bool isPrepared = false;       ///< the client was told so, on this line
    std::set<std::uint64_t> seen;  ///< the creatures that it knows
};

/// A player's character. It outlives connections, and never moves in memory.
struct Role {
    static constexpr int kMaxHp = 240, kMaxSp = 80, kMaxCharges = 3;
    static constexpr float kWalkingSpeed = 4;

    std::uint64_t uid = 0;
    std::string name;
    int gender = 1, level = 1, jobId = 100;
    std::vector<int> fashion;
    std::int64_t createTime = 0, lastLoginTime = 0;  ///< UTC milliseconds

    int sceneGroup = 1, line = 1;
    Walk walk{{0, 0}, kWalkingSpeed};
    int mapFlags = 1;  ///< a bit for each tag of ground that is open to it
    int hp = kMaxHp, sp = kMaxSp, mountId = 0;
    struct Interaction {
        int id = 0;  ///< a key of "deviceInteract"; 0 for none
        std::uint64_t targetId = 0;
        std::int64_t beginTime = 0;
    } interaction;

    std::map<int, std::int64_t> coolsUntil;  ///< by skill
    int charges = kMaxCharges;
    std::int64_t chargedAt = 0;
    int casts = 0, hits = 0;  ///< so far
    int blessing = 0;         ///< the last cast that has brought one
    std::map<int, int> bag;   ///< how many, by key of "item"
    std::vector<int> pets;    ///< caught ones, keys of "pet"

    std::shared_ptr<api::home::HomeSceneInfoNotify> home;  ///< from the first visit on
    std::shared_ptr<api::home::YardSceneInfoNotify> yard;  ///< likewise

    struct {
        std::string token;
        Visit visit;
    } left;  ///< by the line that has ended last
};
using Roles = std::list<Role>;

/// Somebody or something that the server moves and shows.
struct Creature {
    std::uint64_t id = 0;
    int sceneGroup = 0;
    api::scene::AOICreatureDetail detail;  ///< all but where it is
    Walk walk;
    Vector2 goal, otherEnd;  ///< of its way to and fro; the same for one that stays
    std::int64_t restsUntil = 0;
    bool isWalking = false, isAlert = false;  ///< as the clients were told

    std::uint64_t foeId = 0;  ///< who has hit it last
    std::int64_t strikesAt = 0, fellAt = 0;
    bool isGone = false;  ///< beaten, and not back yet
};

/// What the game side knows beyond one connection.
struct Game {
    static constexpr int kServerId = 1, kPlayersForce = 1, kMonstersForce = 2;

    std::map<std::string, Roles> accounts;
    std::uint64_t lastUid = std::uint64_t(1) << 53;  ///< scripts that take a uid for a decimal get it wrong
    std::vector<Session*> sessions;
    std::deque<Creature> creatures;  ///< from when somebody first looks

    // What has been ordered.
    int toRefuse = 0;
    bool isSilent = false, isFull = false;
    bool resumes = false;  ///< who comes back with the same token goes on where he was
    Pace pace;
    std::map<int, int> failures;  ///< error ids by message id
};

}  // namespace halcyon::practice
