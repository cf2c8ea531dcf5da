/*
 * Collects the transports of each scene group from the tables and searches them for routes.
 * ReadTables must come first; FindAreas then fills in the areas of a group, without which
 * SearchAreas finds nothing there. Within a group the search goes depth first from area to area.
 * Between groups it goes breadth first and takes no notice of areas.
 */
#include "game/stage/navigation/TransportRoutes.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"

namespace halcyon {

// kNoArea equals the -1 with which both areas of a TransportInfo start.
constexpr int kTransportType = 1, kTransportFunction = 3, kNoArea = -1;

// The first transport function whose row exists decides. Of "1:1|3:99|3:2" the first has another
// id and 99 may have no row, so row 2 is taken.
Ptr<TransportInfo> TransportRoutes::MakeTransport(int sceneGroup, const SceneDynamicObjectCVO& object) {
    if (object.Type != kTransportType) return nullptr;
    for (const std::optional<IdCount>& function : object.AnswerFunction) {
        if (!function || function->id != kTransportFunction) continue;
        if (const TransportCVO* row = GetTable<TransportCTable>().getByID(function->count))
            return Make<TransportInfo>(sceneGroup, object.Key, *row);
    }
    return nullptr;
}

void TransportRoutes::ReadTables() {
    SceneCTable& scenes = GetTable<SceneCTable>();
    for (int i = 0; i < scenes.count(); ++i) {
        const SceneCVO* scene = scenes.getItemAt(i);
        if (!scene) continue;
        // Only the first line of a scene group counts. The group gets its entry even without
        // transports, so GetOfGroup answers an empty list for it, not null.
        const auto [entry, isFirstLine] = m_OfGroup.try_emplace(scene->SceneID);
        if (!isFirstLine) continue;
        for (const int objectGroup : scene->DynamicObjectGroup)
            for (const SceneDynamicObjectCVO* object :
                 GetTable<SceneDynamicObjectCTable>().getListByIndex(objectGroup))
                if (const Ptr<TransportInfo> transport = MakeTransport(scene->SceneID, *object))
                    entry->second.push_back(transport);
    }
}

void TransportRoutes::FindAreas(int sceneGroup) {
    if (const Transports* transports = GetOfGroup(sceneGroup))
        for (const Ptr<TransportInfo>& transport : *transports)
            transport->InitArea();
}

const Transports* TransportRoutes::GetOfGroup(int sceneGroup) const {
    const auto found = m_OfGroup.find(sceneGroup);
    return found == m_OfGroup.end() ? nullptr : &found->second;
}

Transports TransportRoutes::GetOfArea(int sceneGroup, int area) const {
    Transports found;
    if (const Transports* all = GetOfGroup(sceneGroup); all && area != kNoArea)
        for (const Ptr<TransportInfo>& transport : *all)
            if (transport->GetAreaId() == area) found.push_back(transport);
    return found;
}

bool TransportRoutes::SearchAreas(int sceneGroup, int from, int to, Transports& backward) const {
    // Marked as seen from the start, so that transports to other scene groups are passed over.
    std::unordered_set<int> seen{kNoArea};
    return SearchAreas(sceneGroup, from, to, seen, backward);
}

// A transport is added only once the way behind it has reached the goal, so dead ends leave
// nothing in the list and the last transport comes first. Areas stay marked after a failure, which
// ends circles and spares a second try.
bool TransportRoutes::SearchAreas(int sceneGroup, int from, int to, std::unordered_set<int>& seen,
                                  Transports& backward) const {
    seen.insert(from);
    for (const Ptr<TransportInfo>& transport : GetOfArea(sceneGroup, from)) {
        const int next = transport->GetTargetAreaId();
        if (seen.contains(next) || (next != to && !SearchAreas(sceneGroup, next, to, seen, backward)))
            continue;
        backward.push_back(transport);
        return true;
    }
    return false;
}

bool TransportRoutes::SearchGroups(int from, int to, Transports& route) const {
    route.clear();
    if (from == to) return true;

    struct Step {
        Ptr<TransportInfo> transport;
        int before;
    };
    // Serves as queue and as tree: `before` is the index of the step that led here, -1 at the
    // start. A transport is queued once, so the search ends even where groups lead back to each
    // other.
    std::vector<Step> steps;
    std::unordered_set<int> queued;
    const auto expand = [&](int sceneGroup, int before) {
        if (const Transports* transports = GetOfGroup(sceneGroup))
            for (const Ptr<TransportInfo>& transport : *transports)
                if (queued.insert(transport->sceneObjectId).second) steps.push_back({transport, before});
    };
    expand(from, -1);
    // By index, since expand appends to the vector and may move its elements.
    for (int i = 0; i < int(steps.size()); ++i) {
        const int reached = steps[i].transport->transportCVO->SceneId;
        if (reached == to) {
            for (int step = i; step >= 0; step = steps[step].before)
                route.push_back(steps[step].transport);
            std::ranges::reverse(route);
            return true;
        }
        expand(reached, i);
    }
    return false;
}

}  // namespace halcyon
