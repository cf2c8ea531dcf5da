#pragma once

#include "engine/navigation/NavGraph.h"

namespace halcyon {

/// One search after another for a short way between two places, a few nodes at a time. It keeps its memory.
class PathSearch {
public:
    /// The graph must neither change nor go until the search is over.
    void Start(NavPlace from, NavPlace to, NavFilter filter);
    /// Looks at no more nodes than `budget`, and takes them off it. Answers whether the search is over.
    bool Advance(int& budget);
    /// The start, the corners of a taut line, and the goal. Empty where there is no way.
    const std::vector<Vector2>& GetPath() const { return m_Path; }

private:
    struct Visit {
        unsigned round = 0;  // in any other it is as new
        int before = NavGraph::kNoNode;
        Vector2 entry;
        float walked = 0;
        bool isClosed = false;
    };
    struct Candidate {
        float estimate;
        int node;
        bool operator<(const Candidate& other) const { return estimate > other.estimate; }
    };
    struct Corner {
        Vector2 point;
        int node;  // one that it touches
    };

    void BeginRound();
    void Expand(int node);
    std::vector<NavGraph::Edge> GetCorridor() const;
    std::vector<Corner> PullTaut(const std::vector<NavGraph::Edge>& corridor) const;
    void DropNeedlessCorners(const std::vector<Corner>& corners);
    bool IsStraightWay(Corner from, Corner to);

    NavPlace m_From, m_To;
    NavFilter m_Filter;
    std::vector<Visit> m_Visits;
    unsigned m_Round = 0;
    std::vector<Candidate> m_Open;  // a heap
    std::vector<int> m_Touched;
    std::vector<Vector2> m_Path;
};

}  // namespace halcyon
