/*
 * Turns polygons over shared vertices into linked edges, and sorts the nodes into square buckets
 * for the search. The constructor checks each polygon and turns it anticlockwise before it adds
 * the edges, since the linking relies on that direction. The bounds need all edges, and the
 * buckets need the bounds, so these come last.
 */
#include "engine/navigation/NavMesh.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/navigation/Flat.h"

namespace halcyon {
namespace {

constexpr float kMostBucketsAlong = 1024;

[[noreturn]] void Refuse(std::size_t node, const char* fault) {
    throw Error("node " + Text::From(int(node)) + " " + fault);
}

/// Checks it, too.
void TurnAnticlockwise(std::vector<int>& polygon, const std::vector<Vector2>& vertices, std::size_t node) {
    const std::size_t count = polygon.size();
    if (count < 3 || count > NavGraph::kMostCorners) Refuse(node, "has too few or too many corners");
    // The cast makes a negative index huge, so one comparison refuses both ends.
    for (const int vertex : polygon)
        if (std::size_t(vertex) >= vertices.size()) Refuse(node, "names no vertex");
    const auto corner = [&](std::size_t i) { return vertices[polygon[i % count]]; };

    // Twice the signed area, as a fan of triangles from corner 0. The corners (0, 0), (4, 0), (4,
    // 3), (0, 3) give 12 + 12 = 24; clockwise it would be -24, and the order is reversed.
    double area = 0;
    for (std::size_t i = 2; i < count; ++i)
        area += SideOf(corner(0), corner(i - 1), corner(i));
    if (std::abs(area) < NavGraph::kTolerance * NavGraph::kTolerance) Refuse(node, "has no area");
    if (area < 0) std::ranges::reverse(polygon);

    for (std::size_t i = 0; i < count; ++i) {
        // SideOf grows with the length of the edge, so the tolerance is scaled by it. Corners in
        // line with an edge pass.
        const double slack = (corner(i + 1) - corner(i)).Length() * NavGraph::kTolerance;
        // Testing all other corners, not just the next, also refuses a star, which turns left at
        // each corner but winds around more than once.
        for (std::size_t other = i + 1; other < i + count; ++other)
            if (corner(other) == corner(i) || SideOf(corner(i), corner(i + 1), corner(other)) < -slack)
                Refuse(node, "is not convex");
    }
}

Rect BoxAround(std::span<const NavGraph::Edge> edges) {
    Vector2 least = edges.front().right, most = least;
    // The right ends are enough: in a closed polygon each left end is the right end of the next
    // edge.
    for (const NavGraph::Edge& edge : edges) {
        least = {std::min(least.x, edge.right.x), std::min(least.y, edge.right.y)};
        most = {std::max(most.x, edge.right.x), std::max(most.y, edge.right.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

}  // namespace

NavMesh::NavMesh(const std::vector<Vector2>& vertices, std::vector<std::vector<int>> polygons,
                 std::vector<Traits> nodes)
    : NavGraph(std::move(nodes)), m_FirstEdges{0} {
    if (polygons.empty()) throw Error("a mesh needs nodes");
    struct Owner {
        int node, edge;
    };
    std::unordered_map<std::uint64_t, Owner> owners;
    // The direction counts. Neighbours that are both anticlockwise run along their common edge in
    // opposite ways: nodes 0, 1, 2, 3 and 1, 4, 2 have 1 to 2 and 2 to 1. The same way twice means
    // two nodes on one side of it. Vertices are matched by index, not by place.
    const auto way = [](int from, int to) { return std::uint64_t(from) << 32 | std::uint64_t(to); };

    for (std::size_t node = 0; node < polygons.size(); ++node) {
        std::vector<int>& polygon = polygons[node];
        TurnAnticlockwise(polygon, vertices, node);
        for (std::size_t i = 0; i < polygon.size(); ++i) {
            const int from = polygon[i], to = polygon[(i + 1) % polygon.size()];
            if (!owners.insert({way(from, to), {int(node), int(m_Edges.size())}}).second)
                Refuse(node, "overlaps another");
            Edge& edge = m_Edges.emplace_back(Edge{vertices[from], vertices[to], kNoNode});
            // The later of two neighbours finds the earlier and links both; an edge without a
            // partner keeps kNoNode.
            if (const auto other = owners.find(way(to, from)); other != owners.end()) {
                edge.beyond = other->second.node;
                m_Edges[other->second.edge].beyond = int(node);
            }
        }
        m_FirstEdges.push_back(int(m_Edges.size()));
    }
    m_Bounds = BoxAround(m_Edges);
    FillBuckets();
}

void NavMesh::FillBuckets() {
    // About one bucket to a node; larger ones where the boxes of the nodes overlap a lot.
    float boxed = 0;
    for (int node = 0; node < GetNodeCount(); ++node) {
        const Rect box = BoxAround(EdgesOf(node));
        boxed += box.width * box.height;
    }
    // Bounds of 8 by 3 and two nodes with boxes of 12 each give a side of about 3.46, so 3 columns
    // and 1 row. The second bound keeps long, thin ground from having far more than
    // kMostBucketsAlong buckets in a row.
    const float side =
        std::max(std::sqrt(std::max(m_Bounds.width * m_Bounds.height, boxed) / float(GetNodeCount())),
                 std::max(m_Bounds.width, m_Bounds.height) / kMostBucketsAlong);
    m_Buckets = {m_Bounds.Min(), side, int(m_Bounds.width / side) + 1, int(m_Bounds.height / side) + 1};

    m_NodesInBucket.resize(m_Buckets.Count());
    for (int node = 0; node < GetNodeCount(); ++node) {
        // A node goes into each bucket that its box touches, so it can be found from any of them.
        const Rect box = BoxAround(EdgesOf(node));
        for (int row = m_Buckets.RowOf(box.y); row <= m_Buckets.RowOf(box.Top()); ++row)
            for (int column = m_Buckets.ColumnOf(box.x); column <= m_Buckets.ColumnOf(box.Right()); ++column)
                m_NodesInBucket[row * m_Buckets.columns + column].push_back(node);
    }
}

// A node in several buckets may be considered more than once, which changes nothing, as Consider
// wants a strictly smaller distance.
void NavMesh::FindNearest(Vector2 point, NavFilter filter, NavPlace& best) const {
    m_Buckets.SearchAround(point, best.squaredDistance, [&](int bucket) {
        for (const int node : m_NodesInBucket[bucket])
            Consider(node, point, filter, best);
    });
}

}  // namespace halcyon
