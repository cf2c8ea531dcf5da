/*
 * Couples a title, a list of options and a mask into one choice. Taps on the three parts come back
 * as callbacks that OnInitComponent hooks up, and they end in SetSelectIndex, which updates list
 * and title, or in SetExpand, which shows or hides list and mask together. The chosen index is
 * kept here and pushed to the list again and again, so the list's own selection never decides.
 */
#include "engine/object/ClassBuilder.h"
#include "ui/list/ListTweens.h"
#include "ui/list/XList.h"
#include "ui/widget/XUIGroup.h"

namespace halcyon {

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
    // Whether it is expanded is read from the list's visibility and not stored, so it stays right
    // when OnDisabled hides the list directly.
    bool IsExpanded() const { return m_List && m_List->IsVisible(); }
    void OnTitleClick(const XClickParam& click);
    void OnOptionClick(const XClickParam& click);
    bool OnOptionToggle(const XToggleParam& option);

    Ref<XUIGroup> m_Title;
    Ref<XList> m_List;
    Ref<XBaseComponent> m_Mask;
    Ref<XDropDownBaseTween> m_Effect;
    Ptr<XUIDataList> m_Options;
    int m_SelectIndex = 0;
};

void XDropDown::OnInitComponent() {
    m_Effect = GetComponent<XDropDownBaseTween>();
    if (m_Title) m_Title->SetInnerCallback(WidgetEvent::Click, {this, &XDropDown::OnTitleClick});
    if (m_List) {
        m_List->IsReSelectEventOpen = true;  // a tap on the chosen option closes the list, too
        m_List->SetInnerCallback(WidgetEvent::Click, {this, &XDropDown::OnOptionClick});
        m_List->SetToggleCallback({this, &XDropDown::OnOptionToggle});
    }
    if (m_Mask)
        m_Mask->SetInnerCallback(WidgetEvent::Click,
                                 {this, [this](const XClickParam&) { SetExpand(false); }});
    SetExpand(false);
}

void XDropDown::OnDisabled() {
    if (m_List) m_List->SetVisible(false);
    if (m_Mask) m_Mask->SetVisible(false);
}

void XDropDown::SetData(const Value& data) {
    const auto options = FromValue<Ptr<XUIDataList>>(data);
    // The parts are hooked up before any options reach them.
    InitComponent();
    m_Options = options;
    Refresh();
}

void XDropDown::Refresh() {
    // The index outlives a change of options: with 4 chosen and only three new options, it stays 4
    // and the title keeps its old text.
    SetSelectIndex(m_SelectIndex);
    if (m_List) m_List->SetData(m_Options);
}

void XDropDown::SetSelectIndex(int index) {
    // Stored even when it lies outside the options, so that an index set before the data takes
    // effect at the next Refresh.
    m_SelectIndex = index;
    if (m_List) m_List->SetSelectIndex(index);
    // Holds the options while fetching one, which may lead to SetData.
    const Ptr<XUIDataList> options = m_Options;
    if (!options || index < 0 || index >= options->GetSize()) return;
    const Value option = options->GetItemAt(index);
    if (m_Title) m_Title->SetData(option);
}

void XDropDown::SetExpand(bool expand) {
    // Marks the chosen option anew, in case the list has come to show another.
    if (m_List) m_List->SetSelectIndex(m_SelectIndex);
    if (m_List) m_List->SetVisible(expand);
    if (m_Mask) m_Mask->SetVisible(expand);
}

void XDropDown::OnTitleClick(const XClickParam&) {
    // An effect, where there is one, takes over the title's tap; taps on the mask or an option
    // still call SetExpand directly.
    m_Effect ? m_Effect->OnExpand(!IsExpanded()) : SetExpand(!IsExpanded());
}

void XDropDown::OnOptionClick(const XClickParam& click) {
    // A refused option leaves the choice alone, but the list closes all the same.
    if (AllowsToggle({click.index, click.actionParam})) SetSelectIndex(click.index);
    SetExpand(false);
}

bool XDropDown::OnOptionToggle(const XToggleParam& option) {
    // The option already chosen passes without TrySelect: with 2 chosen, a tap on 2 merely closes
    // the list. A refused one leaves it open.
    const bool isAllowed = option.index == m_SelectIndex || TrySelect(m_SelectIndex, option);
    if (isAllowed) SetExpand(false);
    SetSelectIndex(m_SelectIndex);  // the callback may have shown the refused one
    return isAllowed;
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
