#pragma once

#include "engine/controls/Slider.h"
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

}  // namespace halcyon
