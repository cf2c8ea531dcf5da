/*
 * Answers where one can stand in a scene and which transports lead from one area or scene group to
 * another. Positions are flattened to the ground and looked up in the map of the Navigator on the
 * same object, while m_Routes holds the transports. InitManager has to run before InitAstarData,
 * which loads the map of a scene and then lets the routes find their areas. Seekers are lent from
 * a queue of idle ones and come back through ReleaseSeeker.
 */
#include "game/stage/navigation/PathFindingManager.h"

#include <algorithm>

#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ScriptRows.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/navigation/Flat.h"
#include "engine/navigation/NavGrid.h"
#include "engine/navigation/Navigator.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "game/stage/navigation/PathSeeker.h"

namespace halcyon {
namespace {

constexpr char GraphPath[] = "Scene/NavGraph/";
// Accepts forbidden nodes as well, and leaves the manager's own filter out of account.
constexpr NavFilter kAnyNode{.walkableOnly = false};

bool IsGrid(const NavGraph* graph) {
    return dynamic_cast<const NavGrid*>(graph);
}

// Hands the cell's traits to change and writes them back whole, so setting the tag keeps the
// walkable flag and the other way round. Nothing happens without a grid or without a node at x, z.
template <class Change>
void ChangeCell(const NavMap& map, int x, int z, const Change& change) {
    NavGrid* grid = map.GetGrid();
    const int node = grid ? grid->GetNode(x, z) : NavGraph::kNoNode;
    if (node == NavGraph::kNoNode) return;
    NavGraph::Traits traits = grid->GetTraits(node);
    change(traits);
    grid->SetTraits(node, traits);
}

}  // namespace

void PathFindingManager::OnCreated() {
    // GetMap goes through this pointer without a check, so questions about the ground can be asked
    // only after this has run.
    m_Navigator = GetOrAddComponent<Navigator>();
}
const NavMap& PathFindingManager::GetMap() const {
    return m_Navigator->GetMap();
}

void PathFindingManager::InitManager() {
    m_IsInited = true;
    m_Routes.ReadTables();
}

void PathFindingManager::InitAstarData(int sceneId) {
    if (!m_IsInited) return Log::Error("init PathFindingManager first");
    const SceneCVO* scene = GetTable<SceneCTable>().getByID(sceneId);
    // An id that the table doesn't know leaves the present map in use.
    if (!scene) return;
    // A SceneSource of "Town" gives "Scene/NavGraph/Town_NavGraph.bytes".
    const std::string path = Format("{0}{1}_NavGraph.bytes", GraphPath, scene->SceneSource);
    const Ptr<TextAsset> file = ResFacade::LoadTextAssetByPath(path);
    if (!file) return Log::Error(path + " not found");
    try {
        // The map is built completely before it is handed over, so a file that fails to parse
        // leaves the old map in place.
        m_Navigator->SetMap(NavMap(file->GetBytes()));
    } catch (const Error& error) {
        return Log::Error(path + " is damaged: " + error.Message());
    }
    // Comes last, so a missing or damaged file returns before the routes are touched and they
    // still match the old map.
    m_Routes.FindAreas(scene->SceneID);
}

// ---- The ground ----

Vector3 PathFindingManager::GetNearestPosition(Vector3 position) const {
    return FromFlat(GetMap().FindNearest(ToFlat(position), {m_MapFilter}).point);
}

NearestPositionInfo PathFindingManager::GetNearestPositionInfo(Vector3 position, bool allowedOnly) const {
    const NavPlace place =
        GetMap().FindNearest(ToFlat(position), allowedOnly ? NavFilter{m_MapFilter} : kAnyNode);
    // When no node passes the filter, the answer is an empty info, without a node or a position.
    if (!place) return {};
    const NavGraph::Traits traits = place.graph->GetTraits(place.node);
    return {NavNodeInfo{GetMap().GetArea(place.point), traits.tag, traits.isWalkable}, FromFlat(place.point)};
}

// Finds where a mover at current can go when it wants to reach a point. An allowed goal is taken
// as it is. Past the edge of a grid the nearest allowed place will do. Otherwise the goal lies in
// forbidden ground, and the answer is the point closest to it in the node where the mover stands,
// so it presses against the obstacle instead of being sent to its far side. If nothing is allowed
// anywhere, it stays where it is.
Vector3 PathFindingManager::GetMoveNearestPosition(Vector3 wanted, Vector3 current) const {
    const NavMap& map = GetMap();
    const Vector2 goal = ToFlat(wanted);
    const NavPlace nearest = map.FindNearest(goal, {m_MapFilter});
    if (!nearest) return current;
    // A goal inside an allowed node is its own nearest point, so exact equality is the right test.
    if (nearest.point == goal) return FromFlat(goal);
    if (IsGrid(nearest.graph)) {  // beyond its rim, no forbidden cell lies in the way
        const NavPlace any = map.FindNearest(goal, kAnyNode);
        // Nodes are numbered within their graph, so the number alone would not tell that the
        // places are the same.
        if (any.graph == nearest.graph && any.node == nearest.node) return FromFlat(nearest.point);
    }
    const NavPlace here = map.FindNearest(ToFlat(current), {m_MapFilter});
    return here ? FromFlat(here.graph->GetClosestPoint(here.node, goal)) : current;
}

int PathFindingManager::GetPositionArea(Vector3 position) const {
    return GetMap().GetArea(ToFlat(position));
}

// Speaks of the first graph only, and is zero without a map.
Vector2 PathFindingManager::GetNavGraphSize() const {
    const auto& graphs = GetMap().GetGraphs();
    return graphs.empty() ? Vector2{} : graphs.front()->GetBounds().Size();
}
// A grid answers zero here, as an empty map does; for other graphs it is the real lower corner.
Vector2 PathFindingManager::GetNavGraphBoundsMin() const {
    const auto& graphs = GetMap().GetGraphs();
    return graphs.empty() || IsGrid(graphs.front().get()) ? Vector2{} : graphs.front()->GetBounds().Min();
}

void PathFindingManager::ChangeGridWalkable(int x, int z, bool isWalkable) {
    ChangeCell(GetMap(), x, z, [&](NavGraph::Traits& cell) { cell.isWalkable = isWalkable; });
}
void PathFindingManager::ChangeGridTag(int x, int z, unsigned tag) {
    // Checked before the cast to eight bits, which would quietly turn 256 into 0. It throws even
    // if there is no such cell.
    if (tag >= NavGraph::kTagCount) throw Error("A tag is a number from 0 to 31");
    ChangeCell(GetMap(), x, z, [&](NavGraph::Traits& cell) { cell.tag = std::uint8_t(tag); });
}

// ---- Paths ----

Ref<PathSeeker> PathFindingManager::GetSeeker() {
    // An idle seeker may have been destroyed while it waited, and its reference is then null. Such
    // entries are taken out and skipped until a live one turns up or the queue is empty.
    while (!m_IdleSeekers.empty()) {
        const Ref<PathSeeker> seeker = m_IdleSeekers.front();
        m_IdleSeekers.pop_front();
        if (seeker) return seeker;
    }
    return CreateSeeker();
}

// Always makes a new seeker, past the queue. It can still be given to ReleaseSeeker and is then
// lent out like the others.
Ref<PathSeeker> PathFindingManager::CreateSeeker() {
    const Ref<SceneObject> object = SceneObject::New("seeker");
    object->GetTransform()->SetParent(GetTransform());
    return object->AddComponent<PathSeeker>();
}

void PathFindingManager::ReleaseSeeker(Ref<PathSeeker> seeker) {
    if (!seeker) return;
    seeker->Release();
    // A seeker released twice is queued once; otherwise two callers could be lent the same one.
    if (!std::count(m_IdleSeekers.begin(), m_IdleSeekers.end(), seeker)) m_IdleSeekers.push_back(seeker);
}

// ---- Routes ----

bool PathFindingManager::SearchPathInScene(int sceneGroup, Vector3 from, Vector3 to,
                                           Transports& route) const {
    // Within one area nothing else writes to the route, so what the caller left in it has to go
    // first.
    route.clear();
    const int fromArea = GetPositionArea(from), toArea = GetPositionArea(to);
    // Inside a single area no transport is needed: the answer is true with an empty route.
    const bool isFound = fromArea == toArea || m_Routes.SearchAreas(sceneGroup, fromArea, toArea, route);
    // SearchAreas lists the last transport first. A way from A over B to C comes as B to C, A to
    // B, and is turned round here into the order of travel.
    std::ranges::reverse(route);
    return isFound;
}
bool PathFindingManager::SearchPathInWorld(int fromGroup, int toGroup, Transports& route) const {
    return m_Routes.SearchGroups(fromGroup, toGroup, route);
}

Ptr<TransportInfo> PathFindingManager::CreateTransportInfo(int sceneGroup,
                                                           const SceneDynamicObjectCVO& object) const {
    return TransportRoutes::MakeTransport(sceneGroup, object);
}
// Answers a copy of the list, or nothing for a group without an entry.
std::optional<Transports> PathFindingManager::GetTransportInScene(int sceneGroup) const {
    const Transports* transports = m_Routes.GetOfGroup(sceneGroup);
    return transports ? std::optional(*transports) : std::nullopt;
}
// Here an empty list counts as nothing too, so a caller that gets a list can rely on a first
// element.
std::optional<Transports> PathFindingManager::GetTransportInSceneByArea(int sceneGroup, int area) const {
    const Transports transports = m_Routes.GetOfArea(sceneGroup, area);
    return transports.empty() ? std::nullopt : std::optional(transports);
}
// Scripts get this method under the name SearchPathInScene. Unlike the C++ method of that name it
// takes areas instead of positions, keeps the last transport first and adds to the list without
// clearing it.
bool PathFindingManager::SearchAreas(int sceneGroup, int from, int to, ItemList& backward) const {
    Transports found;
    const bool isFound = m_Routes.SearchAreas(sceneGroup, from, to, found);
    for (const Ptr<TransportInfo>& transport : found)
        backward.Add(transport);
    return isFound;
}

HALCYON_DESCRIBE(NavNodeInfo) {
    type.ReadOnly("Area", &NavNodeInfo::Area)
        .ReadOnly("Tag", &NavNodeInfo::Tag)
        .ReadOnly("Walkable", &NavNodeInfo::Walkable);
}
HALCYON_DESCRIBE(NearestPositionInfo) {
    type.ReadOnly("node", &NearestPositionInfo::node).ReadOnly("position", &NearestPositionInfo::position);
}

HALCYON_DESCRIBE(PathFindingManager) {
    DescribeSingleton(type)
        .Constant("GraphPath", GraphPath)
        .Constant("HomeBuildingAreaTag", HomeBuildingAreaTag)
        .Property("MapFilterFlag", &PathFindingManager::GetMapFilterFlag)
        .Method("SearchPathInScene", &PathFindingManager::SearchAreas)
        .Method("InitManager", &PathFindingManager::InitManager)
        .Method("InitAstarData", &PathFindingManager::InitAstarData)
        .Method("SetMapFilter", &PathFindingManager::SetMapFilter)
        .Method("GetNearestPosition", &PathFindingManager::GetNearestPosition)
        .Method("GetNearestPositionInfo", &PathFindingManager::GetNearestPositionInfo)
        .Method("GetMoveNearestPosition", &PathFindingManager::GetMoveNearestPosition)
        .Method("GetPositionArea", &PathFindingManager::GetPositionArea)
        .Method("GetNavGraphSize", &PathFindingManager::GetNavGraphSize)
        .Method("GetNavGraphBoundsMin", &PathFindingManager::GetNavGraphBoundsMin)
        .Method("ChangeGridWalkable", &PathFindingManager::ChangeGridWalkable)
        .Method("ChangeGridTag", &PathFindingManager::ChangeGridTag)
        .Method("GetSeeker", &PathFindingManager::GetSeeker)
        .Method("CreateSeeker", &PathFindingManager::CreateSeeker)
        .Method("ReleaseSeeker", &PathFindingManager::ReleaseSeeker)
        .Method("CreateTransportInfo", &PathFindingManager::CreateTransportInfo)
        .Method("GetTransportInScene", &PathFindingManager::GetTransportInScene)
        .Method("GetTransportInSceneByArea", &PathFindingManager::GetTransportInSceneByArea);
}

}  // namespace halcyon
