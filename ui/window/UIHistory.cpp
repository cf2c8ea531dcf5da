/*
 * Keeps a stack of nodes for the way back. Add numbers each node, and the Take methods remove the
 * one they return, some of them together with others. Numbers go on counting after a removal, so
 * an old number cannot find a newer node.
 */
#include "ui/window/UIHistory.h"

#include <algorithm>
#include <utility>

namespace halcyon {

void UIHistory::Add(Node node) {
    node.number = ++m_LastNumber;
    m_Nodes.push_back(std::move(node));
}

std::optional<UIHistory::Node> UIHistory::TakeLast() {
    if (m_Nodes.empty()) return std::nullopt;
    Node last = std::move(m_Nodes.back());
    m_Nodes.pop_back();
    return last;
}

std::optional<UIHistory::Node> UIHistory::TakeFor(const std::string& window) {
    if (m_Nodes.empty() || m_Nodes.back().toWindow != window) return std::nullopt;
    // Forget may have emptied nodes without removing them. With {A} below an empty node for C,
    // TakeFor("C") drops both and returns {A}.
    while (std::optional<Node> node = TakeLast())
        if (!node->windows.empty()) return node;
    return Node{{{"UI_Main", {}}}, {}};
}

std::optional<UIHistory::Node> UIHistory::TakeNumber(int number) {
    const auto found = std::ranges::find(m_Nodes, number, &Node::number);
    if (found == m_Nodes.end()) return std::nullopt;
    Node node = std::move(*found);
    // Of numbers 4, 5 and 6, taking 5 leaves only 4.
    m_Nodes.erase(found, m_Nodes.end());
    return node;
}

std::optional<UIHistory::Node> UIHistory::TakeFirst() {
    if (m_Nodes.empty()) return std::nullopt;
    return std::exchange(m_Nodes, {}).front();
}

void UIHistory::Forget(const std::string& window) {
    for (Node& node : m_Nodes)
        std::erase_if(node.windows, [&](const Entry& entry) { return entry.window == window; });
}

}  // namespace halcyon
