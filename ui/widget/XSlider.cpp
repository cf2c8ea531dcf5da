#include "ui/widget/XSlider.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XSlider) {
    type.Stored("mSlider", &XSlider::m_Slider)
        .Method("SetChangeCallback", &XSlider::SetChangeCallback)
        .Method("GetSliderValue", &XSlider::GetSliderValue)
        .Method("OnSetSliderValue", &XSlider::OnSetSliderValue);
}

}  // namespace halcyon
