/*
 * Passes a pointer click on to the Clicked callbacks while the button is interactable and nothing
 * is being dragged.
 */
#include "engine/controls/Button.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable() && !event.dragging) Clicked();
}

HALCYON_DESCRIBE(Button) {
    type.Implements<IPointerClickHandler>().Property("Clicked", &Button::Clicked);
}

}  // namespace halcyon
