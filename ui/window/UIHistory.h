#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Value.h"

namespace halcyon {

/// Which windows lay open when one jumped to another: the way back.
class UIHistory {
public:
    struct Entry {
        std::string window;
        Value param;
    };
    struct Node {
        std::vector<Entry> windows;  ///< the top one first
        std::string toWindow;        ///< whose jump recorded it; empty for none
    };

    void Add(Node node) { m_Nodes.push_back(std::move(node)); }
    std::optional<Node> TakeLast();
    /// For the way back from a window: nothing unless the last node was recorded by a jump to it. Empty nodes
    /// are passed over; behind the last one lies "UI_Main".
    std::optional<Node> TakeFor(const std::string& window);
    /// The oldest one; the others are forgotten.
    std::optional<Node> TakeFirst();

    void Forget(const std::string& window);  ///< in all nodes
    int GetDepth() const { return int(m_Nodes.size()); }
    void CutBack(int depth);  ///< the oldest stay
    void Clear() { m_Nodes.clear(); }

private:
    std::vector<Node> m_Nodes;  // the oldest first
};

}  // namespace halcyon
