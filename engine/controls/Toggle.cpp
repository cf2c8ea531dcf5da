/*
 * Holds a state that a click or a call switches, shows it by a check mark and tells its listeners.
 */
#include "engine/controls/Toggle.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    if (m_CheckMark) m_CheckMark->SetEnabled(m_IsOn);
}

void Toggle::SetOn(bool on) {
    // The new state is stored before anyone hears of it, and setting the same state again stays
    // silent.
    if (std::exchange(m_IsOn, on) == on) return;
    if (m_CheckMark) m_CheckMark->SetEnabled(on);
    ValueChanged(m_IsOn);  // read for each listener: one before it may have switched it back
}

void Toggle::OnPointerClick(PointerEvent& event) {
    // A release that ends a drag does not switch it.
    if (IsInteractable() && !event.dragging) SetOn(!m_IsOn);
}

HALCYON_DESCRIBE(Toggle) {
    type.Implements<IPointerClickHandler>()
        .Stored("on", &Toggle::m_IsOn)
        .Stored("checkMark", &Toggle::m_CheckMark)
        .Property("on", &Toggle::IsOn, &Toggle::SetOn)
        .Property("ValueChanged", &Toggle::ValueChanged);
}

}  // namespace halcyon
