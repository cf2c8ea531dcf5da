/*
 * Asks a group's callback whether a selection may change, and supplies the defaults of a group
 * without a list of selected indexes.
 */
#include "ui/widget/XBaseToggleGroup.h"

#include "engine/object/ClassBuilder.h"
#include "framework/data/XDataList.h"
#include "framework/log/XLogger.h"

namespace halcyon {

// Without a callback the answer is yes. With one it starts as no and changes only when the
// callback returns, so a callback that fails inside the guard counts as a refusal.
bool XBaseToggleGroup::Allows(const ToggleCallback& callback, const XToggleParam& item) {
    bool allows = !callback;
    if (callback) XLogger::Guard([&] { allows = callback(item); });
    return allows;
}

Ptr<XUIDataList> XBaseToggleGroup::GetSelectIndexList() {
    return nullptr;
}
void XBaseToggleGroup::SetSelectIndexList(Ptr<XUIDataList>) {}

void XBaseToggleGroup::OnDestroyComponent() {
    XBaseComponentGroup::OnDestroyComponent();
    // Lets go of what the callback holds; a later toggle would then be allowed unasked.
    m_ToggleCallback = {};
}

HALCYON_DESCRIBE(XBaseToggleGroup) {
    type.Method("SetToggleCallback", &XBaseToggleGroup::SetToggleCallback)
        .Method("SetSelectIndex", &XBaseToggleGroup::SetSelectIndex)
        .Method("GetSelectIndex", &XBaseToggleGroup::GetSelectIndex)
        .Method("GetSelectIndexList", &XBaseToggleGroup::GetSelectIndexList)
        .Method("SetSelectIndexList", &XBaseToggleGroup::SetSelectIndexList)
        .Method("SetMultiSelect", &XBaseToggleGroup::SetMultiSelect)
        .Method("SetSelectedTopmost", &XBaseToggleGroup::SetSelectedTopmost);
}

}  // namespace halcyon
