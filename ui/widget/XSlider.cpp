/*
 * Passes the changes of a slider on to one callback and lets its owner read and set the value. The
 * forwarding starts with InitComponent, which the widget does not call itself. Without a slider it
 * reads as 0 and ignores new values.
 */
#include "engine/controls/Slider.h"
#include "engine/object/ClassBuilder.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A slider as a widget. Its owner sets it up.
class XSlider : public XBaseComponent {
    HALCYON_CLASS(XSlider, XBaseComponent)
public:
    void SetData(const Value& value) override { OnSetSliderValue(value.ToFloat()); }
    float GetSliderValue() const { return m_Slider ? m_Slider->GetValue() : 0; }
    void OnSetSliderValue(float value) {
        // Not the silent variant, so a value set from code can reach the change callback as well.
        if (m_Slider) m_Slider->SetValue(value);
    }
    void SetChangeCallback(Callback<void(float)> callback) { m_OnChange = std::move(callback); }

protected:
    void OnInitComponent() override {
        if (m_Slider) m_Slider->ValueChanged.Add({this, &XSlider::OnChange});
    }
    void OnDestroyComponent() override {
        XBaseComponent::OnDestroyComponent();
        m_OnChange = {};
    }

private:
    // Reads the callback at each change, so it can be set or replaced after the slider has been
    // hooked.
    void OnChange(float value) { m_OnChange(value); }

    Ref<Slider> m_Slider;
    Callback<void(float)> m_OnChange;
};

HALCYON_DESCRIBE(XSlider) {
    type.Setting("mSlider", &XSlider::m_Slider)
        .Method("SetChangeCallback", &XSlider::SetChangeCallback)
        .Method("GetSliderValue", &XSlider::GetSliderValue)
        .Method("OnSetSliderValue", &XSlider::OnSetSliderValue);
}

}  // namespace halcyon
