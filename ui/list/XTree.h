#pragma once

#include "ui/list/XTreeNode.h"

namespace halcyon {

class ScrollView;

/// Nested menus that open and close, usually as the content of a scroll view. One node is selected, and shows
/// so together with all above it. Every opening and closing lays the whole tree out again.
class XTree final : public XTreeNode {
    HALCYON_CLASS(XTree, XTreeNode)
public:
    XTree() { m_Tree = this; }

    /// Asked before the selection changes, with the parameter of the node's title; false refuses.
    void SetToggleCallback(Callback<bool(const XToggleParam&)> callback) {
        m_ToggleCallback = std::move(callback);
    }

    /// A trunk opens and selects its first leaf, or closes. False when it was selected already, or refused.
    bool OnNodeToggleClick(Ref<XTreeNode> node);
    void SetSelectNode(int first, int second);  ///< opens the first; a negative second means the first itself

    // These ask nobody, and know only nodes that have been shown.
    using Test = Callback<bool(Value providerParam)>;
    void SetSelectNode(const Test& isWanted);  ///< children before their parents
    void SetSelectNodeAt(int first, int second);

    Ref<XTreeNode> selectNode;
    Value GetSelectData() const { return selectNode ? selectNode->GetToggleParam() : Value(); }

    void TryMoveUpdate(Ref<XTreeNode> node);  ///< lays it out, and scrolls the node's lower edge into view
    void MoveToItem(float y);
    float GetRelativePos(Ref<XTreeNode> node) const;

    bool IsExpanded() const override { return true; }
    float GetCellSpace() const { return float(m_CellSpace); }
    Ref<XTreeNode> CopyTemplate(int level, const Ref<Transform>& parent);

protected:
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void UpdateDisplay() override;

private:
    bool TrySelect(const Ref<XTreeNode>& node);
    void ShowSelection(const Ref<XTreeNode>& before);
    static Ref<XTreeNode> FindBelow(const Ref<XTreeNode>& node, const Test& isWanted);

    int m_CellSpace = 0;  // behind each title and each child
    Ref<ScrollView> m_View;
    std::vector<Ref<SceneObject>> m_Templates;  // by level; the last one serves all deeper ones
    bool m_ScrollsToNode = false, m_HasComplained = false;
    Callback<bool(const XToggleParam&)> m_ToggleCallback;
};

}  // namespace halcyon
