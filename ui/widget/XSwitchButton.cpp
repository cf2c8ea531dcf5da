#include "engine/controls/Slider.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// On or off. A click on its background or check mark changes it; only its own callback hears of that.
class XSwitchButton : public XBaseComponent {
    HALCYON_CLASS(XSwitchButton, XBaseComponent)
public:
    bool GetSelect() const { return m_IsOn; }
    void SetSelect(bool on);  ///< at once, and nobody is told
    void SetSwitchCallback(Callback<void()> callback) { m_SwitchCallback = std::move(callback); }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void OnPointer(WidgetEvent event, const Ref<SceneObject>& object) override;

private:
    bool Change(bool on);
    void Show(bool on);
    float GetSliderEnd() const { return m_IsOn ? m_Slider->GetMaximum() : m_Slider->GetMinimum(); }

    Ref<SceneObject> m_Background, m_BackgroundIcon, m_CheckMark, m_CheckMarkIcon;
    Ref<Slider> m_Slider;  // shows where the switch stands, if there is one
    float m_SwitchTime = 0.5f;
    Callback<void()> m_SwitchCallback;
    bool m_IsOn = false;
};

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

/// False when it stands there already. Without a check mark the background stays, to be clicked.
bool XSwitchButton::Change(bool on) {
    InitComponent();
    if (std::exchange(m_IsOn, on) == on) return false;
    if (m_CheckMark) Show(on);
    return true;
}

void XSwitchButton::SetSelect(bool on) {
    if (!Change(on) || !m_Slider) return;
    Tweens::KillAll(m_Slider);  // the slide of a click, whose callback may have refused it
    m_Slider->SetValue(GetSliderEnd());
}
void XSwitchButton::OnPointer(WidgetEvent, const Ref<SceneObject>&) {
    Change(!m_IsOn);
    if (m_Slider) Tweens::Slide(m_Slider, GetSliderEnd(), m_SwitchTime);
    m_SwitchCallback();
}

HALCYON_DESCRIBE(XSwitchButton) {
    type.Setting("backgroudGO", &XSwitchButton::m_Background)
        .Setting("backgroudIcon", &XSwitchButton::m_BackgroundIcon)
        .Setting("checkmarkGO", &XSwitchButton::m_CheckMark)
        .Setting("checkmarkIcon", &XSwitchButton::m_CheckMarkIcon)
        .Stored("m_Slider", &XSwitchButton::m_Slider)
        .Stored("m_SwitchTime", &XSwitchButton::m_SwitchTime)
        .Method("SetSelect", &XSwitchButton::SetSelect)
        .Method("GetSelect", &XSwitchButton::GetSelect)
        .Method("SetSwitchCallback", &XSwitchButton::SetSwitchCallback);
}

}  // namespace halcyon
