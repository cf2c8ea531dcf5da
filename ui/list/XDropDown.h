#pragma once

#include "ui/list/XList.h"
#include "ui/widget/XUIGroup.h"

namespace halcyon {

class XDropDownBaseTween;

/// Shows the chosen option in a title, and all options in a list while it is expanded. A tap on its mask,
/// which lies behind the list, collapses it.
class XDropDown final : public XBaseToggleGroup {
    HALCYON_CLASS(XDropDown, XBaseToggleGroup)
public:
    void SetData(const Value& options) override;  ///< an XUIDataList or nothing
    Value GetData() override { return m_Options; }
    void Refresh() override;

    void SetSelectIndex(int index) override;  ///< outside the options the title stays as it is
    int GetSelectIndex() override { return m_SelectIndex; }
    void SetExpand(bool expand);

    const Ref<XList>& GetList() const { return m_List; }
    const Ref<XUIGroup>& GetTitleGroup() const { return m_Title; }

protected:
    void OnCreated() override { InitComponent(); }
    void OnDisabled() override;
    void OnInitComponent() override;

private:
    void OnTitleClick(const XClickParam& click);
    void OnOptionClick(const XClickParam& click);
    bool OnOptionToggle(const XToggleParam& option);

    Ref<XUIGroup> m_Title;
    Ref<XList> m_List;
    Ref<XBaseComponent> m_Mask;
    Ref<XDropDownBaseTween> m_Effect;
    Ptr<XUIDataList> m_Options;
    int m_SelectIndex = 0;
    bool m_IsExpanded = false;
};

}  // namespace halcyon
