#pragma once

#include <deque>
#include <optional>

#include "framework/modules/XSingletonBehavior.h"
#include "game/stage/navigation/TransportRoutes.h"

namespace halcyon {

class ItemList;
class NavMap;
class Navigator;
class PathSeeker;

/// A node as it was when it was asked for.
struct NavNodeInfo {
    HALCYON_PLAIN(NavNodeInfo)
    int Area = 0, Tag = 0;
    bool Walkable = false;
};
struct NearestPositionInfo {
    HALCYON_PLAIN(NearestPositionInfo)
    std::optional<NavNodeInfo> node;
    Vector3 position;
};

/// Where one may walk in the current scene, and by which transports one gets elsewhere.
///
/// Ground is allowed where it is walkable and the map filter has the bit of its tag. An area is walkable
/// ground that hangs together, whatever its tags; areas count from 1.
class PathFindingManager final : public XSingletonBehavior<PathFindingManager> {
    HALCYON_CLASS(PathFindingManager, Component)
public:
    static constexpr int HomeBuildingAreaTag = 3;

    void InitManager();
    void InitAstarData(int sceneId);  ///< a missing or damaged file is logged, and the old graphs stay
    void SetMapFilter(int flags) { m_MapFilter = flags; }
    int GetMapFilterFlag() const { return m_MapFilter; }

    // The ground
    Vector3 GetNearestPosition(Vector3 position) const;  ///< the origin where nothing is allowed
    NearestPositionInfo GetNearestPositionInfo(Vector3 position, bool allowedOnly) const;
    /// Where a step ends. Against a wall it stays on the node that it starts from.
    Vector3 GetMoveNearestPosition(Vector3 wanted, Vector3 current) const;
    int GetPositionArea(Vector3 position) const;
    Vector2 GetNavGraphSize() const;
    Vector2 GetNavGraphBoundsMin() const;  ///< zero for a grid
    // Without a grid, or outside it, these do nothing.
    void ChangeGridWalkable(int x, int z, bool isWalkable);
    void ChangeGridTag(int x, int z, unsigned tag);

    // Paths
    Ref<PathSeeker> GetSeeker();  ///< lent until ReleaseSeeker
    Ref<PathSeeker> CreateSeeker();
    void ReleaseSeeker(Ref<PathSeeker> seeker);
    Ref<Navigator> GetNavigator() const { return m_Navigator; }

    // Routes: the transports to take, in walking order; none where one can walk there.
    bool SearchPathInScene(int sceneGroup, Vector3 from, Vector3 to, Transports& route) const;
    bool SearchPathInWorld(int fromGroup, int toGroup, Transports& route) const;

protected:
    void OnCreated() override;

private:
    const NavMap& GetMap() const;

    // The forms for scripts, which know nothing in place of an empty list and fill lists of their own.
    Ptr<TransportInfo> CreateTransportInfo(int sceneGroup, const SceneDynamicObjectCVO& object) const;
    std::optional<Transports> GetTransportInScene(int sceneGroup) const;
    std::optional<Transports> GetTransportInSceneByArea(int sceneGroup, int area) const;
    bool SearchAreas(int sceneGroup, int from, int to, ItemList& backward) const;

    Ref<Navigator> m_Navigator;
    TransportRoutes m_Routes;
    std::deque<Ref<PathSeeker>> m_IdleSeekers;
    int m_MapFilter = -1;
    bool m_IsInited = false;
};

}  // namespace halcyon
