/*
 * Makes an axis and keeps it in step with the slider on the same object: each frame the axis's
 * keys nudge the slider, and the slider's ValueChanged carries its value into the axis.
 */
#include "engine/controls/Slider.h"
#include "engine/object/ClassBuilder.h"
#include "ui/joystick/MobileAxis.h"

namespace halcyon {

/// Drives an axis with the slider of its object, and the slider with the axis's keys.
class MobileAxisSliderAdaptor final : public Component {
    HALCYON_CLASS(MobileAxisSliderAdaptor, Component)
protected:
    void OnFirstFrame() override {
        m_Axis = Make<MobileAxis>(m_AxisName);
        m_Slider = GetComponent<Slider>();
        if (!m_Slider) return;
        // Hooked up only once m_Axis exists, because OnSlide uses it unchecked.
        m_Slider->ValueChanged.Add({this, &MobileAxisSliderAdaptor::OnSlide});
        // The axis takes the starting value at once, without waiting for a first change.
        OnSlide(m_Slider->GetValue());
    }

    void OnFrame() override {
        if (m_Slider) m_Slider->SetValue(m_Slider->GetValue() + m_Axis->GetInputAxis(false) * m_KeyWeight);
    }

private:
    void OnSlide(float value) { m_Axis->UpdateAxis(value, false, false); }

    std::string m_AxisName = "CameraDistance";
    float m_KeyWeight = 1;
    Ref<Slider> m_Slider;
    Ptr<MobileAxis> m_Axis;
};

HALCYON_DESCRIBE(MobileAxisSliderAdaptor) {
    type.Setting("axisName", &MobileAxisSliderAdaptor::m_AxisName)
        .Setting("inputAxisMultiplier", &MobileAxisSliderAdaptor::m_KeyWeight)
        .ReadOnly("axis", &MobileAxisSliderAdaptor::m_Axis);
}

}  // namespace halcyon
