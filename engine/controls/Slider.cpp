/*
 * Keeps a number within two limits and draws it as the width of a fill rectangle. Presses and
 * drags meet in Follow, which turns the pointer's place into a value for SetValue; new limits send
 * the old value the same way. SetValue stores through SetValueSilently and then tells the
 * listeners if the stored number differs from before.
 */
#include "engine/controls/Slider.h"

#include <algorithm>

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    SetValueSilently(m_Value);
}

void Slider::SetLimits(float minimum, float maximum) {
    m_Minimum = minimum;
    m_Maximum = maximum;
    SetValue(m_Value);
}

// The minimum is applied last and so wins if the limits are crossed: with a minimum of 5 and a
// maximum of 2, a value of 3 becomes 5.
void Slider::SetValueSilently(float value) {
    m_Value = std::max(std::min(value, m_Maximum), m_Minimum);
    ShowValue();
}

void Slider::SetValue(float value) {
    const float before = m_Value;
    SetValueSilently(value);
    if (m_Value != before) ValueChanged(m_Value);
}

void Slider::SetFill(Ref<RectTransform> fill) {
    m_Fill = fill;
    ShowValue();
}

void Slider::ShowValue() {
    if (!m_Fill) return;
    // Limits of 2 and 10 with a value of 4 give 2 / 8 = 0.25. Equal or crossed limits give 0,
    // which avoids a division by zero.
    const float share = m_Maximum > m_Minimum ? (m_Value - m_Minimum) / (m_Maximum - m_Minimum) : 0;
    m_Fill->SetAnchorMin({0, m_Fill->GetAnchorMin().y});
    m_Fill->SetAnchorMax({share, m_Fill->GetAnchorMax().y});
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    // The fill's anchors are shares of its parent, so the pointer is measured on that parent;
    // without one, the slider's own rectangle serves.
    Transform* area = m_Fill && m_Fill->Parent() ? m_Fill->Parent() : GetTransform().Get();
    const RectTransform* rect = area ? area->AsRect() : nullptr;
    // Drags come here without passing OnPointerDown, so a slider that is switched off has to be
    // caught here.
    if (!IsInteractable() || !rect || rect->GetSize().x <= 0) return;
    if (auto point = EventSystem::FindLocalPoint(*rect, event.position)) {
        const float share = Clamp01((point->x - rect->GetRect().x) / rect->GetSize().x);
        SetValue(m_Minimum + (m_Maximum - m_Minimum) * share);
    }
}

HALCYON_DESCRIBE(Slider) {
    type.Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Stored("minimum", &Slider::m_Minimum)
        .Stored("maximum", &Slider::m_Maximum)
        .Stored("value", &Slider::m_Value)
        .Stored("fill", &Slider::m_Fill)
        .Property("minimum", &Slider::GetMinimum, &Slider::SetMinimum)
        .Property("maximum", &Slider::GetMaximum, &Slider::SetMaximum)
        .Property("value", &Slider::GetValue, &Slider::SetValue)
        .Method("SetValueSilently", &Slider::SetValueSilently)
        .Property("ValueChanged", &Slider::ValueChanged);
}

}  // namespace halcyon
