#include "ui/widget/XSwitchButton.h"

#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"

namespace halcyon {

void XSwitchButton::OnInitComponent() {
    for (const Ref<SceneObject>& part : {m_Background, m_CheckMark})
        if (part) Hook(part, {WidgetEvent::Click});
    Show(false);
}
void XSwitchButton::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    m_SwitchCallback = {};
}

void XSwitchButton::Show(bool on) {
    for (const Ref<SceneObject>& part : {m_Background, m_BackgroundIcon})
        if (part) part->SetActive(!on);
    for (const Ref<SceneObject>& part : {m_CheckMark, m_CheckMarkIcon})
        if (part) part->SetActive(on);
}

/// False when nothing is to be seen of it.
bool XSwitchButton::Change(bool on) {
    InitComponent();
    if (std::exchange(m_IsOn, on) == on || !m_CheckMark) return false;
    Show(on);
    return true;
}

void XSwitchButton::SetSelect(bool on) {
    if (Change(on) && m_Slider) m_Slider->SetValue(GetSliderEnd());
}
void XSwitchButton::OnPointer(WidgetEvent, const Ref<SceneObject>&) {
    Change(!m_IsOn);
    if (m_Slider) Tweens::Slide(m_Slider, GetSliderEnd(), m_SwitchTime);
    m_SwitchCallback();
}

HALCYON_DESCRIBE(XSwitchButton) {
    type.Stored("backgroudGO", &XSwitchButton::m_Background)
        .Stored("backgroudIcon", &XSwitchButton::m_BackgroundIcon)
        .Stored("checkmarkGO", &XSwitchButton::m_CheckMark)
        .Stored("checkmarkIcon", &XSwitchButton::m_CheckMarkIcon)
        .Stored("m_Slider", &XSwitchButton::m_Slider)
        .Stored("m_SwitchTime", &XSwitchButton::m_SwitchTime)
        .Method("SetSelect", &XSwitchButton::SetSelect)
        .Method("GetSelect", &XSwitchButton::GetSelect)
        .Method("SetSwitchCallback", &XSwitchButton::SetSwitchCallback);
}

}  // namespace halcyon
