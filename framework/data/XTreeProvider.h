#pragma once

#include "framework/data/XDataList.h"

namespace halcyon {

/// A node of the data that a tree shows; its items are its child nodes. The tree clears `select` and `expand`
/// once it has followed them.
class XTreeProvider final : public XUIDataList {
    HALCYON_CLASS(XTreeProvider, XUIDataList)
public:
    explicit XTreeProvider(bool isTrunk = true, bool select = false, bool expand = false)
        : select(select), expand(expand), isTrunk(isTrunk) {}

    bool select, expand;
    bool isTrunk;                   ///< a branch: it has a marker for expanded or not
    bool isShowUnExpandGO = false;  ///< a leaf that has the collapsed one all the same

    const Ptr<XUIDataList>& GetTitleData() const { return m_TitleData; }  ///< of the node's own row
    void SetTitleData(Ptr<XUIDataList> data) { m_TitleData = std::move(data); }
    Ref<XTreeProvider> GetParent() const { return m_Parent; }  ///< children don't keep it alive
    void SetParent(Ref<XTreeProvider> parent);                 ///< an Error below itself

    // Items that are no nodes are errors.
    void Add(const Value& child) override;
    void AddAt(int index, const Value& child) override;
    void SetItemAt(int index, const Value& child) override;

    /// Depth first; only leaves are asked. True as soon as one answers so.
    using Predicate = Callback<bool(Ptr<XTreeProvider> leaf)>;
    bool FindNode(const Predicate& isWanted) { return FindBelow(isWanted, 0); }

    /// Any node of the tree, with all nodes above it expanded.
    static void SelectItem(Ptr<XTreeProvider> node);
    /// The node at the end of the path, or as far as the path leads.
    void SelectPath(const std::vector<int>& indices);
    void SelectFirst() { SelectPath({0, 0, 0, 0}); }

private:
    bool FindBelow(const Predicate& isWanted, int depth);
    void Adopt(const Value& child);
    Ptr<XTreeProvider> GetChild(int index);

    Ptr<XUIDataList> m_TitleData;
    Ref<XTreeProvider> m_Parent;
};

}  // namespace halcyon
