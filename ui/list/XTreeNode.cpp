/*
 * Shows one title and stacks the nodes of its children below it. Bind takes over a provider,
 * UpdateDisplay sets the markers and LayOutChildren makes, binds and places the children, whose
 * heights add up to the height of this node. Children are reused by index and merely hidden when
 * they are not needed. Clicks, long presses and releases go directly to the tree, which also holds
 * the selection that ShowSelected reads. Widgets may replace data or destroy nodes during these
 * calls, hence the repeated checks of references.
 */
#include "ui/list/XTreeNode.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "ui/list/ListTweens.h"
#include "ui/list/XTree.h"
#include "ui/widget/PartList.h"

namespace halcyon {

using PartList::Show;

void XTreeNode::SetData(const Value& data) {
    const auto provider = FromValue<Ptr<XTreeProvider>>(data);
    InitComponent();
    InitTreeNode();
    // Cleared before Bind, so that a request to select in the new data is not lost.
    if (IsRoot()) m_Tree->selectNode = nullptr;
    Bind(provider);
}

void XTreeNode::InitTreeNode() {
    // The member is emptied before the first child goes, so code that runs meanwhile finds no
    // half-destroyed nodes here. Each step tests the child again because the one before may have
    // destroyed it, and grandchildren go before their parent.
    for (const Ref<XTreeNode>& child : std::exchange(m_Children, {})) {
        if (child) child->InitTreeNode();
        if (child) child->DestroyComponent();
        if (child) child->GetObject()->DestroyNow();
    }
}

void XTreeNode::Bind(const Ptr<XTreeProvider>& provider) {
    m_Provider = provider;
    // Requests to select and to expand are reset as they are read. Bind runs again with each
    // layout, and a lasting request would undo what the player has chosen since.
    if (provider) {
        // `isTrunk` is still the earlier one, so a new node follows the request whatever it becomes.
        if (std::exchange(provider->select, false) && !isTrunk && m_Tree) m_Tree->selectNode = this;
        // A request can open the node but not close it: without one, an open node stays open.
        m_IsExpanded |= std::exchange(provider->expand, false);
        isTrunk = provider->isTrunk;
        isShowUnExpandGO = provider->isShowUnExpandGO;
    }
    // A trunk gets its markers in UpdateDisplay, which leaves those of a leaf alone.
    if (!isTrunk) {
        Show(m_ExpandedMark, false);
        if (!isShowUnExpandGO) Show(m_CollapsedMark, false);
    }
    XToggleUIGroup::SetData(provider ? provider->GetTitleData() : nullptr);
}

// ---- Layout ----

void XTreeNode::UpdateDisplay() {
    XToggleUIGroup::UpdateDisplay();
    if (IsGone() || !m_Tree) return;
    // The root has no title, so its children begin at 0. With a title of 60 and a space of 5 they
    // begin at 65, which is also the whole height of a collapsed node.
    const float title = IsRoot() ? 0 : m_TitleHeight + m_Tree->GetCellSpace();
    if (isTrunk) {
        Show(m_ExpandedMark, IsExpanded());
        Show(m_CollapsedMark, !IsExpanded());
    }
    const float height = LayOutChildren(IsExpanded() ? CountChildren() : 0, title);
    if (RectTransform* rect = IsGone() ? nullptr : GetRectTransform())
        rect->SetSizeDelta({rect->GetSizeDelta().x, height});
}

// Starting at 65 with a space of 5, two children of 40 are placed at -65 and -110, and the result
// is 155, the space behind the last one included. Without a provider the count is 0, so the loop
// never touches it.
float XTreeNode::LayOutChildren(int count, float height) {
    const Ptr<XTreeProvider> provider = m_Provider;
    for (int i = 0; i < count && i < provider->GetSize(); ++i) {
        const auto data = FromValue<Ptr<XTreeProvider>>(provider->GetItemAt(i));
        const Ref<XTreeNode> child = getChildNode(i);
        if (child) child->SetVisible(true);
        // This has to come before Bind, or it would wipe out the new provider's request to expand.
        if (child && child->m_Provider != data) {
            child->m_IsExpanded = false;
            child->InitTreeNode();
        }
        if (child) child->Bind(data);
        // A title's widget may have given the tree other data, which has been laid out by now.
        if (!child || !m_Tree || provider != m_Provider) return IsGone() ? 0 : GetNodeSize().y;

        const Vector3 place = child->GetTransform()->GetLocalPosition();
        child->GetTransform()->SetLocalPosition({place.x, -height, place.z});
        height += child->GetNodeSize().y + m_Tree->GetCellSpace();
    }
    // With five nodes made and three wanted, the last two are hidden and keep their state for the
    // next time.
    for (int i = std::max(count, 0); i < int(m_Children.size()); ++i)
        if (const Ref<XTreeNode> child = getTreeNodeAt(i)) child->SetVisible(false);
    return height;
}

Vector2 XTreeNode::GetNodeSize() const {
    return GetRectTransform() ? GetRectTransform()->GetSizeDelta() : Vector2();
}

float XTreeNode::GetPos() const {
    return GetRectTransform() ? GetRectTransform()->GetAnchoredPosition().y : 0;
}

// ---- Relatives ----

Ref<XTreeNode> XTreeNode::getTreeNodeAt(int index) const {
    return index >= 0 && index < int(m_Children.size()) ? m_Children[std::size_t(index)] : nullptr;
}

Ref<XTreeNode> XTreeNode::getChildNode(int index) {
    // Nodes are made strictly in order, so that an index is also the place in m_Children. With
    // three children, 3 makes a node, 1 returns the existing one and 4 gives nothing.
    if (index != int(m_Children.size()) || !m_Tree || IsGone()) return getTreeNodeAt(index);
    const Ref<XTreeNode> child = m_Tree->CopyTemplate(m_Level + 1, GetTransform());
    if (!child) return nullptr;
    child->GetObject()->SetName("Node" + std::to_string(index));
    // Tree, parent and level are set before the child gets data: without m_Tree it would neither
    // lay itself out nor take a request to select.
    child->m_Tree = m_Tree;
    child->m_Parent = this;
    child->m_Level = m_Level + 1;
    m_Children.push_back(child);
    HookPart(*child);
    child->SetInnerCallback(WidgetEvent::Down, {});
    return child;
}

Ref<XTreeNode> XTreeNode::getInnerFirstChildNode() {
    if (!isTrunk) return this;
    // It follows the first child alone: if that is an empty trunk the answer is nothing, even when
    // a leaf comes second.
    const Ref<XTreeNode> first = IsExpanded() && CountChildren() > 0 ? getTreeNodeAt(0) : nullptr;
    return first ? first->getInnerFirstChildNode() : nullptr;
}

bool XTreeNode::IsSelected() const {
    return m_Tree && m_Tree->selectNode == this;
}

bool XTreeNode::ShowSelected() {
    bool isSelected = IsSelected();
    // The call is made for each child even after a selected one was found, as the others may still
    // have to drop their old mark.
    for (const Ref<XTreeNode>& child : m_Children)
        if (child) isSelected |= child->ShowSelected();
    SetSelect(isSelected);
    return isSelected;
}

bool XTreeNode::IsRoot() const {
    return GetType().IsA(TypeOf<XTree>());
}

// ---- Events: clicks, long presses and releases in a title are the tree's ----

namespace {

bool IsForTree(WidgetEvent event) {
    return event == WidgetEvent::Click || event == WidgetEvent::LongPress || event == WidgetEvent::Up;
}

}  // namespace

void XTreeNode::OnToggleClick(Ref<SceneObject>) {
    if (m_Tree) m_Tree->OnNodeToggleClick(this);
}

void XTreeNode::OnPointer(WidgetEvent event, const Ref<SceneObject>& object) {
    // What happens on a mark stays with the toggle group, even a click.
    if (!IsForTree(event) || IsMark(object)) return XToggleUIGroup::OnPointer(event, object);
    if (m_Tree) m_Tree->Raise(event, DescribeClick(object));
}

void XTreeNode::OnPartEvent(WidgetEvent event, const XClickParam& click) {
    if (!IsForTree(event)) return Raise(event, click);
    XClickParam told = click;
    // The innermost node enters itself and is not overwritten, so whoever listens at the tree
    // learns which node was meant.
    if (!told.actionUIGroup.As<XTreeNode>()) told.actionUIGroup = this;
    if (m_Tree) m_Tree->Raise(event, told);
}

HALCYON_DESCRIBE(XTreeNode) {
    type.Setting("mExpandGO", &XTreeNode::m_ExpandedMark)
        .Setting("mUnExpandGO", &XTreeNode::m_CollapsedMark)
        .Stored("mTitleHeight", &XTreeNode::m_TitleHeight)
        .Setting("mListEffect", &XTreeNode::m_Effect)
        .ReadOnly("parent", &XTreeNode::m_Parent)
        .ReadOnly("root", &XTreeNode::m_Tree)
        .ReadOnly("nodeLevel", &XTreeNode::m_Level)
        .ReadOnly("TitleHeight", &XTreeNode::m_TitleHeight)
        .Property("Size", &XTreeNode::GetNodeSize)
        .Property("isRoot", &XTreeNode::IsRoot)
        .Property("isSelected", &XTreeNode::IsSelected)
        .Property("isExpand", &XTreeNode::IsExpanded, &XTreeNode::SetExpanded)
        .Property("isTrunk", &XTreeNode::isTrunk)
        .Property("isShowUnExpandGO", &XTreeNode::isShowUnExpandGO)
        .Method("InitTreeNode", &XTreeNode::InitTreeNode)
        .Method("GetPos", &XTreeNode::GetPos)
        .Method("GetToggleParam", &XTreeNode::GetToggleParam)
        .Method("getTreeNodeAt", &XTreeNode::getTreeNodeAt)
        .Method("getChildNode", &XTreeNode::getChildNode)
        .Method("getInnerFirstChildNode", &XTreeNode::getInnerFirstChildNode);
}

}  // namespace halcyon
