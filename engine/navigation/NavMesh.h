#pragma once

#include "engine/navigation/NavGraph.h"
#include "engine/navigation/Squares.h"

namespace halcyon {

/// Convex polygons. Two hang together where they name the same two vertices one after the other.
class NavMesh final : public NavGraph {
public:
    /// Each polygon lists vertices, in either direction. What is no such mesh is an Error.
    NavMesh(const std::vector<Vector2>& vertices, std::vector<std::vector<int>> polygons,
            std::vector<Traits> nodes);

    Rect GetBounds() const override { return m_Bounds; }
    std::span<const Edge> GetEdges(int node, EdgeBuffer&) const override { return EdgesOf(node); }
    void FindNearest(Vector2 point, NavFilter filter, NavPlace& best) const override;

private:
    std::span<const Edge> EdgesOf(int node) const {
        return {m_Edges.data() + m_FirstEdges[node], m_Edges.data() + m_FirstEdges[node + 1]};
    }
    void FillBuckets();

    std::vector<Edge> m_Edges;
    std::vector<int> m_FirstEdges;  // of each node, and the end of the last one's
    Rect m_Bounds;
    Squares m_Buckets;
    std::vector<std::vector<int>> m_NodesInBucket;  // those whose box reaches into it
};

}  // namespace halcyon
