#include "ui/window/UIHistory.h"

#include <utility>

namespace halcyon {

std::optional<UIHistory::Node> UIHistory::TakeLast() {
    if (m_Nodes.empty()) return std::nullopt;
    Node last = std::move(m_Nodes.back());
    m_Nodes.pop_back();
    return last;
}

std::optional<UIHistory::Node> UIHistory::TakeFor(const std::string& window) {
    if (m_Nodes.empty() || m_Nodes.back().toWindow != window) return std::nullopt;
    while (std::optional<Node> node = TakeLast())
        if (!node->windows.empty()) return node;
    return Node{{{"UI_Main", {}}}, {}};
}

std::optional<UIHistory::Node> UIHistory::TakeFirst() {
    if (m_Nodes.empty()) return std::nullopt;
    return std::exchange(m_Nodes, {}).front();
}

void UIHistory::CutBack(int depth) {
    if (depth < GetDepth()) m_Nodes.resize(depth);
}

void UIHistory::Forget(const std::string& window) {
    for (Node& node : m_Nodes)
        std::erase_if(node.windows, [&](const Entry& entry) { return entry.window == window; });
}

}  // namespace halcyon
