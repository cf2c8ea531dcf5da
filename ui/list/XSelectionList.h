#pragma once

#include "framework/data/XDataList.h"
#include "ui/widget/XBaseToggleGroup.h"

namespace halcyon {

/// What lists have in common: one selected index or several, kept by index whatever shows the items.
class XSelectionList : public XBaseToggleGroup {
    HALCYON_CLASS(XSelectionList, XBaseToggleGroup)
public:
    void SetSelectIndex(int index) override;  ///< a negative one also empties a multiple selection
    int GetSelectIndex() override { return m_SelectIndex; }
    void SetSelectIndexList(Ptr<XUIDataList> indexes) override;  ///< the caller shares it; nothing empties it
    Ptr<XUIDataList> GetSelectIndexList() override { return m_SelectList; }
    void SetMultiSelect(bool enabled) override { m_IsMultiSelect = enabled; }

    /// The item, or its parameter when it is a data list; nothing outside the data.
    Value GetItemParamAt(int index) override;
    virtual Ptr<XUIDataList> GetProvider() const { return nullptr; }

    bool IsReSelectEventOpen = false;  ///< a press on the selected item counts again

protected:
    bool IsSelected(int index) const { return m_IsMultiSelect ? IsListed(index) : index == m_SelectIndex; }
    bool IsListed(int index) const { return m_SelectList->IndexOf(index) >= 0; }
    void SetListed(int index, bool listed);  ///< at the end
    static Value ParamOf(const Value& item);

    /// The player has pressed an item. The toggle callback may refuse; the press makes its sound anyway.
    void Toggle(const XToggleParam& item, std::string name);
    virtual void ShowSelection() {}
    virtual void OnSelectionMoved(int to, int from) { ShowSelection(); }  ///< by a press, in single selection

    int m_SelectIndex = 0;
    bool m_IsMultiSelect = false;

private:
    Ptr<XUIDataList> m_SelectList = Make<XUIDataList>();
};

}  // namespace halcyon
