#pragma once

#include <vector>

#include "framework/data/XTreeProvider.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

class XListTween;
class XTree;

/// A node of an XTree: a title, which is the toggle group, and below it its children while it is expanded.
/// The children stay when it collapses, and as long as it shows the same provider.
class XTreeNode : public XToggleUIGroup {
    HALCYON_CLASS(XTreeNode, XToggleUIGroup)
public:
    void SetData(const Value& provider) override;  ///< an XTreeProvider; its children are made anew
    Value GetData() override { return m_Provider; }
    Value GetToggleParam() const { return GetUiParam(); }  ///< of the title
    void InitTreeNode();                                   ///< destroys the children

    Ref<XTreeNode> getTreeNodeAt(int index) const;
    Ref<XTreeNode> getChildNode(int index);  ///< made when it is the next one
    /// The first leaf from here down; nothing where a trunk on the way is collapsed or empty.
    Ref<XTreeNode> getInnerFirstChildNode();

    virtual bool IsExpanded() const { return m_IsExpanded; }
    void SetExpanded(bool expanded) { m_IsExpanded = expanded; }  ///< shown by the next layout
    bool IsSelected() const;
    bool IsRoot() const;
    Vector2 GetNodeSize() const;  ///< with its children
    float GetPos() const;

    bool isTrunk = false;
    bool isShowUnExpandGO = false;  ///< a leaf has the marker of a collapsed trunk

protected:
    void UpdateDisplay() override;  ///< lays it out
    void OnToggleClick(Ref<SceneObject> clicked) override;
    void OnPointer(WidgetEvent event, const Ref<SceneObject>& object) override;
    void OnPartEvent(WidgetEvent event, const XClickParam& click) override;

private:
    friend class XTree;

    void Bind(const Ptr<XTreeProvider>& provider);
    float LayOutChildren(int count, float height);  ///< from that height on; answers where they end
    bool ShowSelected();                            ///< whether it is selected, or any node below it
    int CountChildren() const { return m_Provider ? m_Provider->GetSize() : 0; }

    Ref<SceneObject> m_ExpandedMark, m_CollapsedMark;
    float m_TitleHeight = 0;
    Ref<XListTween> m_Effect;  // for a selection that moves among its children

    Ptr<XTreeProvider> m_Provider;
    Ref<XTree> m_Tree;
    Ref<XTreeNode> m_Parent;
    std::vector<Ref<XTreeNode>> m_Children;
    int m_Level = -1;  // that of the tree; its children have 0
    bool m_IsExpanded = false;
};

}  // namespace halcyon
