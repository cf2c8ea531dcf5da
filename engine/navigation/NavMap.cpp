/*
 * Builds the graphs of a level from packed data and answers questions across all of them. Each
 * entry becomes a grid if it has rows and a mesh otherwise, and a fault found on the way is thrown
 * as an Error, so that no half-read map comes about. Searches hand one best place from graph to
 * graph, and areas number the regions of all graphs in a row.
 */
#include "engine/navigation/NavMap.h"

#include <cmath>

#include "engine/core/Error.h"
#include "engine/navigation/NavGrid.h"
#include "engine/navigation/NavMesh.h"
#include "engine/object/DataNode.h"

namespace halcyon {
namespace {

constexpr double kFarthest = 1e6, kLeastCell = 0.01;
// The position of a letter is its tag: "a" is 10 and "v" is 31, the last one below kTagCount.
constexpr std::string_view kTagLetters = "0123456789abcdefghijklmnopqrstuv";

double ReadNumber(const DataNode& data, double least, double most) {
    const double number = data.ToNumber();
    // Written as a negation so that NaN, for which both comparisons are false, is refused too.
    if (!(number >= least && number <= most)) throw Error("a number is out of range");
    return number;
}

template <class Read>
auto ReadList(const DataNode& data, const Read& read) {
    if (data.GetKind() != DataNode::Kind::List) throw Error("a list is missing");
    std::vector<decltype(read(data))> items;
    data.ForEach([&](std::string_view, const DataNode& item) { items.push_back(read(item)); });
    return items;
}

Vector2 ReadPoint(const DataNode& data) {
    const auto numbers =
        ReadList(data, [](const DataNode& item) { return float(ReadNumber(item, -kFarthest, kFarthest)); });
    if (numbers.size() != 2) throw Error("a point is two numbers");
    return {numbers[0], numbers[1]};
}

std::unique_ptr<NavGraph> ReadMesh(const DataNode& data) {
    std::vector<NavGraph::Traits> nodes;
    // A node is either a plain list of corners or a map that holds one. Its traits are added
    // before its corners are read, so both lists keep the same order. The polygons are read in a
    // statement of their own, because nodes must be full before it is moved into the mesh.
    auto polygons = ReadList(data.Find("nodes"), [&](DataNode node) {
        NavGraph::Traits& traits = nodes.emplace_back();
        if (node.GetKind() == DataNode::Kind::Map) {
            if (const DataNode tag = node.Find("tag"))
                traits.tag = std::uint8_t(ReadNumber(tag, 0, NavGraph::kTagCount - 1));
            if (const DataNode walkable = node.Find("walkable")) traits.isWalkable = walkable.ToBool();
            node = node.Find("corners");
        }
        return ReadList(node, [](const DataNode& vertex) { return int(ReadNumber(vertex, 0, 1e9)); });
    });
    return std::make_unique<NavMesh>(ReadList(data.Find("vertices"), &ReadPoint), std::move(polygons),
                                     std::move(nodes));
}

NavGraph::Traits ReadCell(char letter) {
    if (letter == '#' || letter == '.') return {letter == '.', 0};
    const std::size_t tag = kTagLetters.find(letter);
    if (tag == kTagLetters.npos) throw Error("a cell has an unknown letter");
    return {true, std::uint8_t(tag)};
}

std::unique_ptr<NavGraph> ReadGrid(const DataNode& data) {
    const auto rows = ReadList(data.Find("rows"), [](const DataNode& row) { return row.ToText(); });
    if (rows.empty() || rows[0].empty()) throw Error("a grid needs cells");
    std::vector<NavGraph::Traits> nodes;
    // Read from the last row up, as row 0 of the grid has the least z. In the header's example "#"
    // stands in the upper of two rows, third of 4 columns, and becomes node 1 * 4 + 2 = 6.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        // Node numbers are row * columns + column, so a shorter or longer row would shift all
        // cells after it.
        if (row->size() != rows[0].size()) throw Error("the rows of a grid differ in length");
        for (const char letter : *row)
            nodes.push_back(ReadCell(letter));
    }
    const Squares cells{ReadPoint(data.Find("origin")),
                        float(ReadNumber(data.Find("cellSize"), kLeastCell, kFarthest)), int(rows[0].size()),
                        int(rows.size())};
    return std::make_unique<NavGrid>(cells, std::move(nodes));
}

}  // namespace

NavMap::NavMap(std::string_view packed) {
    const DataNode data(packed);
    data.Check();
    m_Graphs = ReadList(
        data, [](const DataNode& graph) { return graph.Find("rows") ? ReadGrid(graph) : ReadMesh(graph); });
}

NavGrid* NavMap::GetGrid() const {
    for (const auto& graph : m_Graphs)
        if (auto* grid = dynamic_cast<NavGrid*>(graph.get())) return grid;
    return nullptr;
}

NavPlace NavMap::FindNearest(Vector2 point, NavFilter filter) const {
    NavPlace best;
    if (filter.tags == 0 || !std::isfinite(point.x) || !std::isfinite(point.y)) return best;
    // A later graph must be strictly nearer to replace the place found so far, so at equal
    // distance the earlier graph wins.
    for (const auto& graph : m_Graphs)
        graph->FindNearest(point, filter, best);
    return best;
}

int NavMap::GetArea(Vector2 point) const {
    const NavPlace place = FindNearest(point, {});
    if (!place) return 0;
    // If the graphs before it have 2 regions in all, region 1 of this graph is area 3. Areas
    // therefore hold only until walkability changes, even in an earlier graph. The loop ends
    // because the place came from one of these graphs.
    int area = place.graph->GetRegion(place.node);
    for (std::size_t i = 0; m_Graphs[i].get() != place.graph; ++i)
        area += m_Graphs[i]->GetRegionCount();
    return area;
}

}  // namespace halcyon
