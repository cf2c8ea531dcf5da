/*
 * Answers questions about the ground from the edges of its nodes alone: the closest point of a
 * node, which nodes hang together, and the outlines of the walkable part. Regions are worked out
 * when first asked for and kept until SetTraits changes whether a node is walkable.
 */
#include "engine/navigation/NavGraph.h"

#include <map>
#include <utility>

#include "engine/navigation/Flat.h"

namespace halcyon {

Vector2 NavGraph::GetClosestPoint(int node, Vector2 point) const {
    EdgeBuffer buffer;
    Vector2 best = point;
    // Stays -1 when the point is outside of no edge, which passes the test at the end like a
    // distance within the tolerance. The point then comes back unchanged, as Contains needs for
    // its exact comparison.
    float least = -1;
    for (const Edge& edge : GetEdges(node, buffer)) {
        if (SideOf(edge.right, edge.left, point) >= 0) continue;
        const Vector2 closest = ClosestOnSegment(edge.right, edge.left, point);
        const float squared = (closest - point).SquaredLength();
        if (least < 0 || squared < least) best = closest, least = squared;
    }
    return least <= kTolerance * kTolerance ? point : best;
}

void NavGraph::SetTraits(int node, Traits traits) {
    const Traits old = std::exchange(m_Nodes[node], traits);
    // Regions ignore tags, so a new tag leaves them valid and moves on the version alone.
    if (old.isWalkable != traits.isWalkable) m_Regions.clear();
    if (old.isWalkable != traits.isWalkable || old.tag != traits.tag) ++m_Version;
}

int NavGraph::GetRegion(int node) const {
    UpdateRegions();
    return m_Regions[node];
}
int NavGraph::GetRegionCount() const {
    UpdateRegions();
    return m_RegionCount;
}

void NavGraph::UpdateRegions() const {
    if (!m_Regions.empty()) return;
    m_Regions.assign(m_Nodes.size(), 0);
    m_RegionCount = 0;
    std::vector<int> open;
    EdgeBuffer buffer;
    const auto take = [&](int node) {
        if (!Allows(node, {}) || m_Regions[node]) return;
        // The list is empty only for a seed, so just a seed starts a new number. Nodes must stay
        // in the list while it is walked; taking them out would split a region.
        m_RegionCount += open.empty();
        m_Regions[node] = m_RegionCount;
        open.push_back(node);
    };
    for (int seed = 0; seed < GetNodeCount(); ++seed) {
        open.clear();
        take(seed);
        // By index, because take may make the list grow and move.
        for (std::size_t i = 0; i < open.size(); ++i)
            for (const Edge& edge : GetEdges(open[i], buffer))
                take(edge.beyond);
    }
}

std::vector<std::vector<Vector2>> NavGraph::TraceContours() const {
    std::multimap<std::pair<float, float>, Vector2> walls;  // start and end
    EdgeBuffer buffer;
    for (int node = 0; node < GetNodeCount(); ++node) {
        if (!Allows(node, {})) continue;
        for (const Edge& edge : GetEdges(node, buffer))
            if (!Allows(edge.beyond, {})) walls.insert({{edge.right.x, edge.right.y}, edge.left});
    }

    std::vector<std::vector<Vector2>> contours;
    while (!walls.empty()) {
        auto wall = walls.begin();  // the least point is a true corner
        std::vector<Vector2>& line = contours.emplace_back(1, Vector2{wall->first.first, wall->first.second});
        while (wall != walls.end()) {
            const Vector2 end = wall->second;
            walls.erase(wall);
            // Drops the middle one of three points in line: (0, 0), (1, 0), (2, 0) keeps the first
            // and last. Done before the closing test, so that the last point can go as well.
            if (line.size() > 1 && SideOf(line[line.size() - 2], line.back(), end) == 0) line.pop_back();
            if (end == line.front()) break;
            line.push_back(end);
            // Walls are chained by exactly equal coordinates. Where outlines touch at a corner,
            // several walls start at the same point, hence the multimap.
            wall = walls.find({end.x, end.y});
        }
    }
    return contours;
}

}  // namespace halcyon
