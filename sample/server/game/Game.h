#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "sample/server/game/Line.h"

namespace halcyon::practice {

class Session;

/// A player's character. It outlives connections, and never moves in memory.
struct Role {
    std::uint64_t uid = 0;
    std::string name;
    int gender = 1, level = 1, jobId = 100;
    std::vector<int> fashion;
    std::int64_t createTime = 0, lastLoginTime = 0;  ///< UTC milliseconds
};
using Roles = std::deque<Role>;

/// What the game side knows beyond one connection.
struct Game {
    static constexpr int kServerId = 1;

    std::map<std::string, Roles> accounts;
    std::uint64_t lastUid = std::uint64_t(1)
                            << 53;  ///< a script that takes a uid for a decimal gets it wrong
    std::vector<Session*> sessions;

    // What has been ordered.
    int toRefuse = 0;
    bool isSilent = false;
    Pace pace;
    std::map<int, int> failures;  ///< error ids by message id
};

}  // namespace halcyon::practice
