#include "ui/list/XDropDown.h"

#include "engine/object/ClassBuilder.h"
#include "ui/list/ListTweens.h"

namespace halcyon {

void XDropDown::OnInitComponent() {
    m_Effect = GetComponent<XDropDownBaseTween>();
    if (m_Title) m_Title->SetInnerCallback(WidgetEvent::Click, {this, &XDropDown::OnTitleClick});
    if (m_List) {
        m_List->SetInnerCallback(WidgetEvent::Click, {this, &XDropDown::OnOptionClick});
        m_List->SetToggleCallback({this, &XDropDown::OnOptionToggle});
    }
    if (m_Mask)
        m_Mask->SetInnerCallback(WidgetEvent::Click,
                                 {this, [this](const XClickParam&) { SetExpand(false); }});
    SetExpand(false);
}

void XDropDown::OnDisabled() {
    m_IsExpanded = false;
    if (m_List) m_List->SetVisible(false);
}

void XDropDown::SetData(const Value& data) {
    const auto options = FromValue<Ptr<XUIDataList>>(data);
    InitComponent();
    m_Options = options;
    Refresh();
}

void XDropDown::Refresh() {
    SetSelectIndex(m_SelectIndex);
    if (m_List) m_List->SetData(m_Options);
}

void XDropDown::SetSelectIndex(int index) {
    m_SelectIndex = index;
    if (m_List) m_List->SetSelectIndex(index);
    const Ptr<XUIDataList> options = m_Options;
    if (!options || index < 0 || index >= options->GetSize()) return;
    const Value option = options->GetItemAt(index);
    if (m_Title) m_Title->SetData(option);
}

void XDropDown::SetExpand(bool expand) {
    m_IsExpanded = expand;
    if (m_List) m_List->SetSelectIndex(m_SelectIndex);
    if (m_List) m_List->SetVisible(expand);
    if (m_Mask) m_Mask->SetVisible(expand);
}

void XDropDown::OnTitleClick(const XClickParam&) {
    m_Effect ? m_Effect->OnExpand(!m_IsExpanded) : SetExpand(!m_IsExpanded);
}

void XDropDown::OnOptionClick(const XClickParam& click) {
    if (AllowsToggle({click.index, click.actionParam})) SetSelectIndex(click.index);
    SetExpand(false);
}

bool XDropDown::OnOptionToggle(const XToggleParam& option) {
    const int before = std::exchange(m_SelectIndex, option.index);
    if (!AllowsToggle(option)) {
        m_SelectIndex = before;
        return false;
    }
    SetExpand(false);
    SetSelectIndex(option.index);
    return true;
}

HALCYON_DESCRIBE(XDropDown) {
    type.Stored("m_TitleGroup", &XDropDown::m_Title)
        .Stored("m_List", &XDropDown::m_List)
        .Stored("m_Mask", &XDropDown::m_Mask)
        .Stored("m_SelectIndex", &XDropDown::m_SelectIndex)
        .Method("SetExpand", &XDropDown::SetExpand)
        .Method("GetList", &XDropDown::GetList)
        .Method("GetTitleGroup", &XDropDown::GetTitleGroup);
}

}  // namespace halcyon
