#pragma once

#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "game/stage/navigation/TransportInfo.h"

namespace halcyon {

struct SceneDynamicObjectCVO;
using Transports = std::vector<Ptr<TransportInfo>>;

/// All transports of the world, in the order of the tables, and the routes that they make up.
class TransportRoutes {
public:
    /// Nothing for an object that is no transport.
    static Ptr<TransportInfo> MakeTransport(int sceneGroup, const SceneDynamicObjectCVO& object);

    void ReadTables();
    void FindAreas(int sceneGroup);  ///< its graph has just been loaded

    const Transports* GetOfGroup(int sceneGroup) const;  ///< null for an unknown group
    Transports GetOfArea(int sceneGroup, int area) const;

    /// The first route that it finds, from the last transport to the first.
    bool SearchAreas(int sceneGroup, int from, int to, Transports& backward) const;
    /// The route with the fewest transports, in walking order.
    bool SearchGroups(int from, int to, Transports& route) const;

private:
    bool SearchAreas(int sceneGroup, int from, int to, std::unordered_set<int>& seen,
                     Transports& backward) const;

    std::unordered_map<int, Transports> m_OfGroup;
};

}  // namespace halcyon
