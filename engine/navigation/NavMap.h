#pragma once

#include <memory>
#include <string_view>

#include "engine/navigation/NavGraph.h"

namespace halcyon {

class NavGrid;

/// The graphs of one level. No path leads from one to another. A ".graph" file lists them, and the bundle
/// builder makes a ".bytes" of it:
///
///     [{"vertices": [[0, 0], [4, 0], [4, 3], [0, 3], [8, 0]],
///       "nodes": [[0, 1, 2, 3], {"corners": [1, 4, 2], "tag": 1, "walkable": true}]},
///      {"origin": [20, 0], "cellSize": 1, "rows": ["..#.",
///                                                  ".11."]}]
///
/// The rows of a grid stand as on a map, the greatest z first: "#" is not walkable, "." is tag 0, and the
/// digits and "a" to "v" are the tags by number.
class NavMap {
public:
    NavMap() = default;
    explicit NavMap(std::string_view packed);  ///< any fault in it is an Error

    const std::vector<std::unique_ptr<NavGraph>>& GetGraphs() const { return m_Graphs; }
    NavGrid* GetGrid() const;  ///< the first, or none

    /// At any distance. No node is near to a point that is not finite.
    NavPlace FindNearest(Vector2 point, NavFilter filter) const;
    /// The region of the nearest walkable node, counted through all graphs from 1; 0 without such a node.
    int GetArea(Vector2 point) const;

private:
    std::vector<std::unique_ptr<NavGraph>> m_Graphs;
};

}  // namespace halcyon
