/*
 * Links tree nodes both ways: adding or replacing an item first points the child up at this node,
 * then stores it in the base list. Searches run down through the items, while selecting a given
 * node runs up through the parents. Both ways of selecting only raise flags on the nodes.
 */
#include "framework/data/XTreeProvider.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// Runs before the list is touched, so an item of another type, or one that would close a circle,
// throws and leaves the list as it was.
void XTreeProvider::Adopt(const Value& child) {
    auto* node = child.As<XTreeProvider>();
    if (!node) throw Error("A tree holds nodes alone, not " + child.ToString());
    node->SetParent(this);
}

void XTreeProvider::SetParent(Ref<XTreeProvider> parent) {
    // Walks up from the new parent before anything is assigned, so a refused call keeps the old
    // parent. A null parent skips the walk and clears the link.
    for (const XTreeProvider* above = parent.Get(); above; above = above->m_Parent.Get())
        if (above == this) throw Error("A node cannot lie below itself");
    m_Parent = parent;
}

void XTreeProvider::Add(const Value& child) {
    Adopt(child);
    XUIDataList::Add(child);
}
void XTreeProvider::AddAt(int index, const Value& child) {
    Adopt(child);
    XUIDataList::AddAt(index, child);
}
void XTreeProvider::SetItemAt(int index, const Value& child) {
    Adopt(child);
    XUIDataList::SetItemAt(index, child);
}

Ptr<XTreeProvider> XTreeProvider::GetChild(int index) {
    return index >= 0 && index < GetSize() ? GetItemAt(index).As<XTreeProvider>() : nullptr;
}

bool XTreeProvider::FindBelow(const Predicate& isWanted, int depth) {
    constexpr int kDeepest = 256;
    // A node without items counts as a leaf, even the one the search began at.
    if (GetSize() == 0) return isWanted(this);
    // Scripts can still close a circle behind the parents' back, through the list of items or a data source.
    if (depth > kDeepest) throw Error("The tree lies inside itself");
    for (int i = 0; i < GetSize(); ++i)
        if (Ptr<XTreeProvider> child = GetChild(i); child && child->FindBelow(isWanted, depth + 1))
            return true;
    return false;
}

void XTreeProvider::SelectItem(Ptr<XTreeProvider> node) {
    // Must precede the loop, which uses up `node` as its cursor.
    node->select = true;
    for (; node; node = node->m_Parent.Get())
        node->expand = true;
}

// With {0, 2, 5} and no sixth item at the last step, the first two nodes are expanded and the
// second is selected. An empty path changes nothing, and this node itself is not expanded.
void XTreeProvider::SelectPath(const std::vector<int>& indices) {
    Ptr<XTreeProvider> last;
    for (int index : indices) {
        Ptr<XTreeProvider> next = (last ? last.Get() : this)->GetChild(index);
        if (!next) break;
        next->expand = true;
        last = next;
    }
    if (last) last->select = true;
}

HALCYON_DESCRIBE(XTreeProvider) {
    type.Constructor<>()
        .Constructor<bool, bool, bool>()
        .Property("select", &XTreeProvider::select)
        .Property("expand", &XTreeProvider::expand)
        .Property("isTrunk", &XTreeProvider::isTrunk)
        .Property("isShowUnExpandGO", &XTreeProvider::isShowUnExpandGO)
        .Method("GetTitleData", &XTreeProvider::GetTitleData)
        .Method("SetTitleData", &XTreeProvider::SetTitleData)
        .Method("GetParent", &XTreeProvider::GetParent)
        .Method("SetParent", &XTreeProvider::SetParent)
        .Method("FindNode", &XTreeProvider::FindNode)
        .Extension("SelectItem", [](XTreeProvider&, Ptr<XTreeProvider> node) { SelectItem(node); })
        .Method("SelectItem", &XTreeProvider::SelectPath)
        .Method("SelectFirst", &XTreeProvider::SelectFirst);
}

}  // namespace halcyon
