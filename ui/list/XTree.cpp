/*
 * Runs a tree of nodes from its root: it supplies the templates, holds the one selected node and
 * scrolls to what has been opened. A click on a title arrives in OnNodeToggleClick, which opens or
 * closes a trunk, lays the tree out and passes a leaf on to TrySelect, where the toggle callback
 * is asked. Nodes come into being during layout, so a trunk has to be expanded and laid out before
 * its children can be found. ShowSelection then renews the marks from the root down.
 */
#include "ui/list/XTree.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "ui/list/ListTweens.h"
#include "ui/widget/PartList.h"
#include "ui/widget/XBaseToggleGroup.h"

namespace halcyon {

void XTree::OnInitComponent() {
    XTreeNode::OnInitComponent();
    for (const Ref<SceneObject>& object : m_Templates)
        PartList::Show(object, false);
}

void XTree::OnDestroyComponent() {
    XTreeNode::OnDestroyComponent();
    m_ToggleCallback = {};
}

Ref<XTreeNode> XTree::CopyTemplate(int level, const Ref<Transform>& parent) {
    // With two templates, levels 0 and 1 have their own and level 3 takes index 1 again. The test
    // for an empty list comes first because size() - 1 would wrap around.
    const Ref<SceneObject> source =
        m_Templates.empty() ? nullptr : m_Templates[std::min(std::size_t(level), m_Templates.size() - 1)];
    if (source && source->GetComponent<XTreeNode>()) return source->Copy(parent)->GetComponent<XTreeNode>();
    // A failed copy is tried again by later layouts, so the error is logged just the first time.
    if (!std::exchange(m_HasComplained, true)) XLogger::LogError(ToString() + " has no template with a node");
    return nullptr;
}

// ---- Layout ----

void XTree::UpdateDisplay() {
    // No earlier node is passed on, so a mere layout renews the marks without playing the
    // selection effect.
    XTreeNode::UpdateDisplay();
    ShowSelection(nullptr);
}

void XTree::TryMoveUpdate(Ref<XTreeNode> node) {
    UpdateDisplay();
    const RectTransform* view = m_View ? m_View->GetTransform()->AsRect() : nullptr;
    if (!view || !m_ScrollsToNode || !node) return;
    // Positions below the top are negative. A node 100 high at -500 in a view 400 high needs 100 +
    // 500 - 400 = 200; content at 50 moves to 200, content at 250 stays.
    const float least = node->GetNodeSize().y - GetRelativePos(node) - view->GetSize().y;
    if (GetPos() < least) MoveToItem(least);
}

void XTree::MoveToItem(float y) {
    if (RectTransform* rect = GetRectTransform())
        rect->SetAnchoredPosition({rect->GetAnchoredPosition().x, y});
}

float XTree::GetRelativePos(Ref<XTreeNode> node) const {
    float y = 0;
    // Each position is relative to the parent, so they add up: a node at -40 within one at -200
    // lies at -240.
    for (; node && !node->IsRoot(); node = node->m_Parent)
        y += node->GetPos();
    return y;
}

// ---- Selection ----

bool XTree::OnNodeToggleClick(Ref<XTreeNode> node) {
    if (node && node->isTrunk) {
        node->SetExpanded(!node->IsExpanded());
        TryMoveUpdate(node);
        // Nothing comes back when the trunk has just closed or has no leaf to offer; the click
        // then counts as handled and the selection stays.
        if (node) node = node->getInnerFirstChildNode();
    }
    return !node || TrySelect(node);
}

void XTree::SetSelectNode(int first, int second) {
    Ref<XTreeNode> node = getTreeNodeAt(first);
    if (!node || node == selectNode) return;
    if (node->isTrunk) {
        node->SetExpanded(true);
        UpdateDisplay();  // its children may not exist yet
        // An index past the last child leaves the trunk open but selects nothing.
        if (node && second >= 0)
            node = second < node->CountChildren() ? node->getTreeNodeAt(second) : nullptr;
        TryMoveUpdate(node);
    }
    if (node) TrySelect(node);
}

bool XTree::TrySelect(const Ref<XTreeNode>& node) {
    if (node == selectNode) return false;
    const Ref<XTreeNode> before = selectNode;
    const bool isAllowed =
        XBaseToggleGroup::TrySelect(selectNode, node, m_ToggleCallback, {-1, node->GetToggleParam()});
    ShowSelection(before);
    return isAllowed;
}

void XTree::SetSelectNodeAt(int first, int second) {
    const Ref<XTreeNode> node = getTreeNodeAt(first);
    if (!node) return;
    // Without such a child the first node itself is selected, and it is not opened.
    const Ref<XTreeNode> child = node->getTreeNodeAt(second);
    ShowSelection(std::exchange(selectNode, child ? child : node));
}

void XTree::SetSelectNode(const Test& isWanted) {
    if (const Ref<XTreeNode> node = FindBelow(this, isWanted)) ShowSelection(std::exchange(selectNode, node));
}

Ref<XTreeNode> XTree::FindBelow(const Ref<XTreeNode>& node, const Test& isWanted) {
    // The node and the number of its children are checked anew in each round, since the test is a
    // callback and may change the tree.
    for (int i = 0; node && i < int(node->m_Children.size()); ++i) {
        const Ref<XTreeNode> child = node->getTreeNodeAt(i);
        if (const Ref<XTreeNode> found = FindBelow(child, isWanted)) return found;
        if (child && child->m_Provider && isWanted(child->m_Provider->GetUiParam())) return child;
    }
    return nullptr;
}

// The effect plays just between two different children of the same parent; a move from one submenu
// to another merely changes the marks.
void XTree::ShowSelection(const Ref<XTreeNode>& before) {
    ShowSelected();
    const Ref<XTreeNode> now = selectNode, parent = now ? now->m_Parent : nullptr;
    if (before && parent && before != now && before->m_Parent == parent && parent->m_Effect)
        parent->m_Effect->OnSelectNewToggle(*now, *before);
}

HALCYON_DESCRIBE(XTree) {
    type.Setting("cellSpace", &XTree::m_CellSpace)
        .Setting("scrollRect", &XTree::m_View)
        .Setting("mTemplateList", &XTree::m_Templates)
        .Setting("autoPerfectPosition", &XTree::m_ScrollsToNode)
        .Property("selectNode", &XTree::selectNode)
        .Method("SetToggleCallback", &XTree::SetToggleCallback)
        .Method("SetSelectNode", Overload<const Test&>(&XTree::SetSelectNode))
        .Method("SetSelectNode", Overload<int, int>(&XTree::SetSelectNode))
        .Method("SetSelectNodeAt", &XTree::SetSelectNodeAt)
        .Method("TryMoveUpdate", &XTree::TryMoveUpdate)
        .Method("MoveToItem", &XTree::MoveToItem)
        .Method("GetRelativePos", &XTree::GetRelativePos)
        .Method("GetSelectData", &XTree::GetSelectData)
        .Method("OnNodeToggleClick", &XTree::OnNodeToggleClick);
}

}  // namespace halcyon
