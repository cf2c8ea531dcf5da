#include "engine/navigation/PathSearch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/navigation/Flat.h"

namespace halcyon {
namespace {

using Edge = NavGraph::Edge;

/// Above 1 the search presses on to the goal, and takes a way that is a little longer for far fewer nodes.
constexpr float kHaste = 1.15f;

float Distance(Vector2 a, Vector2 b) {
    return std::sqrt((a - b).SquaredLength());
}

/// The point of the edge by which the way from one point to the other is shortest.
Vector2 BestCrossing(const Edge& edge, Vector2 from, Vector2 to) {
    const Vector2 along = edge.left - edge.right, a = from - edge.right, b = to - edge.right;
    const float offA = std::abs(along.x * a.y - along.y * a.x),
                offB = std::abs(along.x * b.y - along.y * b.x);
    const float share = offA > 0 ? offA / (offA + offB) : 0;
    return edge.right + along * std::clamp(Dot(a + (b - a) * share, along) / along.SquaredLength(), 0.f, 1.f);
}

/// Whether two segments have a point in common.
bool Touches(const Edge& edge, Vector2 a, Vector2 b) {
    if (SideOf(a, b, edge.right) * SideOf(a, b, edge.left) > 0) return false;
    if (SideOf(edge.right, edge.left, a) * SideOf(edge.right, edge.left, b) > 0) return false;
    const float right = Dot(edge.right - a, b - a), left = Dot(edge.left - a, b - a);  // they may be in line
    return std::max(right, left) >= 0 && std::min(right, left) <= (b - a).SquaredLength();
}

}  // namespace

void PathSearch::Start(NavPlace from, NavPlace to, NavFilter filter) {
    m_From = from, m_To = to, m_Filter = filter;
    m_Open.clear();
    m_Path.clear();
    if (!from || from.graph != to.graph || from.graph->GetRegion(from.node) != to.graph->GetRegion(to.node))
        return;
    m_Visits.resize(from.graph->GetNodeCount());
    BeginRound();
    m_Visits[from.node] = {m_Round, NavGraph::kNoNode, from.point};
    m_Open.push_back({0, from.node});
}

void PathSearch::BeginRound() {
    if (++m_Round != 0) return;
    std::ranges::fill(m_Visits, Visit{});
    m_Round = 1;
}

bool PathSearch::Advance(int& budget) {
    for (; !m_Open.empty() && budget > 0; --budget) {
        std::pop_heap(m_Open.begin(), m_Open.end());
        const int node = m_Open.back().node;
        m_Open.pop_back();
        if (node == m_To.node) {
            m_Open.clear();
            DropNeedlessCorners(PullTaut(GetCorridor()));
        } else if (!std::exchange(m_Visits[node].isClosed, true)) {
            Expand(node);
        }
    }
    return m_Open.empty();
}

void PathSearch::Expand(int node) {
    const Visit here = m_Visits[node];
    NavGraph::EdgeBuffer buffer;
    for (const Edge& edge : m_From.graph->GetEdges(node, buffer)) {
        if (!m_From.graph->Allows(edge.beyond, m_Filter)) continue;
        Visit& next = m_Visits[edge.beyond];
        const bool isKnown = next.round == m_Round;
        if (isKnown && next.isClosed) continue;

        const Vector2 entry = BestCrossing(edge, here.entry, m_To.point);
        const float walked = here.walked + Distance(here.entry, entry), left = Distance(entry, m_To.point);
        if (isKnown && walked + left >= next.walked + Distance(next.entry, m_To.point)) continue;
        next = {m_Round, node, entry, walked};
        m_Open.push_back({walked + left * kHaste, edge.beyond});
        std::push_heap(m_Open.begin(), m_Open.end());
    }
}

/// The edges to pass, between the start and the goal as edges without a width.
std::vector<Edge> PathSearch::GetCorridor() const {
    std::vector<Edge> corridor{{m_To.point, m_To.point, m_To.node}};
    NavGraph::EdgeBuffer buffer;
    for (int node = m_To.node; node != m_From.node; node = m_Visits[node].before)
        corridor.push_back(
            *std::ranges::find(m_From.graph->GetEdges(m_Visits[node].before, buffer), node, &Edge::beyond));
    corridor.push_back({m_From.point, m_From.point, m_From.node});
    std::ranges::reverse(corridor);
    return corridor;
}

/// A funnel from the last corner narrows with each edge. Where one side crosses the other, the way bends.
std::vector<PathSearch::Corner> PathSearch::PullTaut(const std::vector<Edge>& corridor) const {
    std::vector<Corner> corners{{m_From.point, m_From.node}};
    std::size_t left = 0, right = 0;  // the edges that bound the funnel
    Vector2 apex = m_From.point, leftEnd = apex, rightEnd = apex;
    const auto bendAt = [&](Vector2 point, std::size_t edge) {
        if (point != apex) corners.push_back({point, corridor[edge].beyond});
        apex = leftEnd = rightEnd = point;
        return left = right = edge;
    };
    for (std::size_t i = 1; i < corridor.size(); ++i) {
        const Edge& edge = corridor[i];
        // From a point on the edge the funnel would be flat; it opens behind that edge.
        if (Near(ClosestOnSegment(edge.right, edge.left, apex), apex) && leftEnd == apex &&
            rightEnd == apex) {
            left = right = i;
            continue;
        }
        if (SideOf(apex, rightEnd, edge.right) >= 0) {
            if (SideOf(apex, leftEnd, edge.right) > 0) {
                i = bendAt(leftEnd, left);
                continue;
            }
            rightEnd = edge.right, right = i;
        }
        if (SideOf(apex, leftEnd, edge.left) <= 0) {
            if (SideOf(apex, rightEnd, edge.left) < 0) {
                i = bendAt(rightEnd, right);
                continue;
            }
            leftEnd = edge.left, left = i;
        }
    }
    if (corners.size() == 1 || corners.back().point != m_To.point) corners.push_back({m_To.point, m_To.node});
    return corners;
}

/// A corridor of small nodes bends the way also on open ground.
void PathSearch::DropNeedlessCorners(const std::vector<Corner>& corners) {
    Corner last = corners.front();
    m_Path.push_back(last.point);
    for (std::size_t i = 1; i < corners.size(); ++i) {
        if (i + 1 < corners.size() && IsStraightWay(last, corners[i + 1])) continue;
        last = corners[i];
        m_Path.push_back(last.point);
    }
}

/// Nodes are convex: a chain of them whose edges all touch the line covers it.
bool PathSearch::IsStraightWay(Corner from, Corner to) {
    BeginRound();
    m_Touched.assign(1, from.node);
    NavGraph::EdgeBuffer buffer;
    while (!m_Touched.empty()) {
        const int node = m_Touched.back();
        m_Touched.pop_back();
        if (node == to.node) return true;
        for (const Edge& edge : m_From.graph->GetEdges(node, buffer)) {
            if (!m_From.graph->Allows(edge.beyond, m_Filter) || m_Visits[edge.beyond].round == m_Round)
                continue;
            if (!Touches(edge, from.point, to.point)) continue;
            m_Visits[edge.beyond].round = m_Round;
            m_Touched.push_back(edge.beyond);
        }
    }
    return false;
}

}  // namespace halcyon
