#pragma once

#include "engine/controls/Selectable.h"
#include "engine/object/CallbackChain.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// A number between two limits, from left to right. It stands where the pointer presses or drags it, and
/// stretches its fill rectangle over that part of the fill's parent.
class Slider : public Selectable, public IBeginDragHandler, public IDragHandler {
    HALCYON_CLASS(Slider, Selectable)
public:
    float GetMinimum() const { return m_Minimum; }
    void SetMinimum(float minimum) { SetLimits(minimum, m_Maximum); }
    float GetMaximum() const { return m_Maximum; }
    void SetMaximum(float maximum) { SetLimits(m_Minimum, maximum); }
    float GetValue() const { return m_Value; }
    void SetValue(float value);  ///< within the limits
    void SetValueSilently(float value);
    CallbackChain<float> ValueChanged;  ///< after every real change, also by new limits

    Ref<RectTransform> GetFill() const { return m_Fill; }
    void SetFill(Ref<RectTransform> fill);

    void OnPointerDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override {}  // a list around it must not scroll
    void OnDrag(PointerEvent& event) override { Follow(event); }

protected:
    void OnEnabled() override;

private:
    void SetLimits(float minimum, float maximum);
    void Follow(const PointerEvent& event);
    void ShowValue();

    float m_Minimum = 0, m_Maximum = 1, m_Value = 0;
    Ref<RectTransform> m_Fill;
};

}  // namespace halcyon
