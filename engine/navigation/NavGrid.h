#pragma once

#include "engine/navigation/NavGraph.h"
#include "engine/navigation/Squares.h"

namespace halcyon {

/// A node for each square. Squares that meet only at a corner do not hang together.
class NavGrid final : public NavGraph {
public:
    NavGrid(Squares cells, std::vector<Traits> nodes) : NavGraph(std::move(nodes)), m_Cells(cells) {}

    int GetNode(int column, int row) const;  ///< kNoNode outside

    Rect GetBounds() const override { return m_Cells.GetBounds(); }
    std::span<const Edge> GetEdges(int node, EdgeBuffer& buffer) const override;
    void FindNearest(Vector2 point, NavFilter filter, NavPlace& best) const override;

private:
    Squares m_Cells;
};

}  // namespace halcyon
