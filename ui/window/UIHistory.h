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
        int number = 0;
    };

    void Add(Node node);
    int GetNextNumber() const { return m_LastNumber + 1; }  ///< never used twice
    std::optional<Node> TakeLast();
    /// The later ones are forgotten. Nothing when it is no longer there.
    std::optional<Node> TakeNumber(int number);
    /// For the way back from a window: nothing unless the last node was recorded by a jump to it. Empty nodes
    /// are passed over; behind the last one lies "UI_Main".
    std::optional<Node> TakeFor(const std::string& window);
    /// The oldest one; the others are forgotten.
    std::optional<Node> TakeFirst();

    void Forget(const std::string& window);  ///< in all nodes
    int GetDepth() const { return int(m_Nodes.size()); }
    void Clear() { m_Nodes.clear(); }

private:
    std::vector<Node> m_Nodes;  // the oldest first
    int m_LastNumber = 0;
};

}  // namespace halcyon
