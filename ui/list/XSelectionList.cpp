/*
 * Keeps a selection as one index or as a list of indexes, and m_IsMultiSelect decides which of the
 * two counts. A press comes in through Toggle, which asks the toggle callback, while the setters
 * change the selection without asking. Both ways end in ShowSelection or OnSelectionMoved, where a
 * subclass redraws its items.
 */
#include "ui/list/XSelectionList.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XSelectionList::SetSelectIndex(int index) {
    m_SelectIndex = index;
    if (index < 0 && m_IsMultiSelect) m_SelectList->Clear();
    ShowSelection();
}

void XSelectionList::SetSelectIndexList(Ptr<XUIDataList> indexes) {
    if (indexes)
        m_SelectList = std::move(indexes);
    else
        m_SelectList->Clear();
    ShowSelection();
}

void XSelectionList::SetListed(int index, bool listed) {
    // Taking the index out first keeps it from being listed twice.
    m_SelectList->Remove(index);
    if (listed) m_SelectList->Add(index);
}

Value XSelectionList::ParamOf(const Value& item) {
    const XUIDataList* list = item.As<XUIDataList>();
    return list ? list->GetUiParam() : item;
}

Value XSelectionList::GetItemParamAt(int index) {
    const Ptr<XUIDataList> provider = GetProvider();
    return provider && index >= 0 && index < provider->GetSize() ? ParamOf(provider->GetItemAt(index))
                                                                 : Value();
}

// The callback sees the selection as it will be.
void XSelectionList::Toggle(const XToggleParam& item, std::string name) {
    if (m_IsMultiSelect) {
        // The list changes before the callback is asked, and a refusal puts the item's earlier
        // state back.
        const bool wasListed = IsListed(item.index);
        SetListed(item.index, !wasListed);
        if (!AllowsToggle(item)) SetListed(item.index, wasListed);
        ShowSelection();
    } else {
        if (item.index == m_SelectIndex && !IsReSelectEventOpen) return;
        // Remembered because TrySelect works on m_SelectIndex itself, and OnSelectionMoved needs
        // both ends of the move.
        const int before = m_SelectIndex;
        TrySelect(m_SelectIndex, item) ? OnSelectionMoved(m_SelectIndex, before) : ShowSelection();
    }
    // The callbacks above may have destroyed this component.
    if (!IsGone()) CallEventOnClick(UIAudioType::Toggle, std::move(name));
}

HALCYON_DESCRIBE(XSelectionList) {
    type.Stored("IsReSelectEventOpen", &XSelectionList::IsReSelectEventOpen)
        .Stored("mSelectIndex", &XSelectionList::m_SelectIndex)
        .Stored("mIsMultiSelect", &XSelectionList::m_IsMultiSelect)
        .Property("IsReSelectEventOpen", &XSelectionList::IsReSelectEventOpen);
}

}  // namespace halcyon
