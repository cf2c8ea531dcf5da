/*
 * Derives nodes and edges of a grid from column and row, so no edges are stored; GetEdges writes
 * them into the caller's buffer, and the next call with that buffer overwrites them.
 */
#include "engine/navigation/NavGrid.h"

namespace halcyon {

int NavGrid::GetNode(int column, int row) const {
    // Columns need their own test: with 4 columns, column -1 of row 1 would otherwise be node 3,
    // the end of row 0.
    const bool isInside = column >= 0 && column < m_Cells.columns && row >= 0 && row < m_Cells.rows;
    return isInside ? row * m_Cells.columns + column : kNoNode;
}

std::span<const NavGraph::Edge> NavGrid::GetEdges(int node, EdgeBuffer& buffer) const {
    const int column = node % m_Cells.columns, row = node / m_Cells.columns;
    const Vector2 least = m_Cells.Corner(column, row), most = m_Cells.Corner(column + 1, row + 1);
    buffer[0] = {least, {most.x, least.y}, GetNode(column, row - 1)};
    buffer[1] = {{most.x, least.y}, most, GetNode(column + 1, row)};
    buffer[2] = {most, {least.x, most.y}, GetNode(column, row + 1)};
    buffer[3] = {{least.x, most.y}, least, GetNode(column - 1, row)};
    return {buffer.data(), 4};
}

void NavGrid::FindNearest(Vector2 point, NavFilter filter, NavPlace& best) const {
    m_Cells.SearchAround(point, best.squaredDistance, [&](int cell) { Consider(cell, point, filter, best); });
}

}  // namespace halcyon
