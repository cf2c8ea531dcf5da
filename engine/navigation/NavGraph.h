#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace halcyon {

class NavGraph;

/// Which nodes count.
struct NavFilter {
    int tags = -1;  ///< a bit for each tag
    bool walkableOnly = true;
};

/// The answer to "which node is nearest?"; without one its point is the origin.
struct NavPlace {
    const NavGraph* graph = nullptr;
    int node = -1;
    Vector2 point;
    float squaredDistance = 3e38f;

    explicit operator bool() const { return graph; }
};

/// Ground made of convex nodes that share edges. Searches, regions and contours work on that alone; a mesh
/// and a grid only tell the shapes.
class NavGraph {
public:
    static constexpr int kMostCorners = 16, kTagCount = 32, kNoNode = -1;
    static constexpr float kTolerance = 0.0001f;  ///< a point so near to a node is inside it

    struct Traits {
        bool isWalkable = true;
        std::uint8_t tag = 0;
    };
    /// Its ends are named as one sees them who leaves the node through it.
    struct Edge {
        Vector2 right, left;
        int beyond;
    };
    using EdgeBuffer = std::array<Edge, kMostCorners>;

    virtual ~NavGraph() = default;

    virtual Rect GetBounds() const = 0;
    virtual std::span<const Edge> GetEdges(int node, EdgeBuffer& buffer) const = 0;  ///< anticlockwise
    /// Replaces `best` where it has a nearer node. The point must be finite.
    virtual void FindNearest(Vector2 point, NavFilter filter, NavPlace& best) const = 0;

    Vector2 GetClosestPoint(int node, Vector2 point) const;  ///< inside the node: the point itself
    bool Contains(int node, Vector2 point) const { return GetClosestPoint(node, point) == point; }

    int GetNodeCount() const { return int(m_Nodes.size()); }
    Traits GetTraits(int node) const { return m_Nodes[node]; }
    void SetTraits(int node, Traits traits);
    bool Allows(int node, NavFilter filter) const {
        return node != kNoNode && (m_Nodes[node].isWalkable || !filter.walkableOnly) &&
               (unsigned(filter.tags) >> m_Nodes[node].tag & 1);
    }
    int GetVersion() const { return m_Version; }  ///< moves on with each change of a node

    /// Walkable nodes that hang together, whatever their tags, share a number from 1 on. The others have 0.
    int GetRegion(int node) const;
    int GetRegionCount() const;
    /// The closed lines around the walkable ground, which lies to their left.
    std::vector<std::vector<Vector2>> TraceContours() const;

protected:
    explicit NavGraph(std::vector<Traits> nodes) : m_Nodes(std::move(nodes)) {}
    void Consider(int node, Vector2 point, NavFilter filter, NavPlace& best) const {
        if (!Allows(node, filter)) return;
        const Vector2 closest = GetClosestPoint(node, point);
        const float squared = (closest - point).SquaredLength();
        if (squared < best.squaredDistance) best = {this, node, closest, squared};
    }

private:
    void UpdateRegions() const;

    std::vector<Traits> m_Nodes;
    int m_Version = 0;
    mutable std::vector<int> m_Regions;  // empty while they are stale
    mutable int m_RegionCount = 0;
};

}  // namespace halcyon
