/*
 * Cuts each drag event down to the one axis of the list, then hands it to the listeners of that
 * phase and after them to the plain scroll view.
 */
#include "ui/list/XScrollRect.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XScrollRect::OnCreated() {
    if (Ref<IScrollingList> list = GetComponent<IScrollingList>()) m_Movement = list->GetMovement();
}

// The event itself is changed, so listeners see the flattened position too: for a vertical list
// (120, 300) becomes (0, 300).
void XScrollRect::Handle(PointerEvent& event, const Listeners& listeners,
                         void (XScrollRect::*scroll)(PointerEvent&)) {
    (m_Movement == Movement::Vertical ? event.position.x : event.position.y) = 0;
    // Without a listener the content stays where it is.
    if (!listeners) return;
    listeners(Ptr<PointerEvent>(&event));
    (this->*scroll)(event);
}

HALCYON_DESCRIBE(XScrollRect) {
    type.Stored("movement", &XScrollRect::m_Movement)
        .Property("movement", &XScrollRect::m_Movement)
        .Property("onBeginDragCallback", &XScrollRect::onBeginDragCallback)
        .Property("onDragCallback", &XScrollRect::onDragCallback)
        .Property("onEndDragCallback", &XScrollRect::onEndDragCallback)
        .Method("OnBeginDragFunc", &XScrollRect::OnBeginDragFunc)
        .Method("OnDragFunc", &XScrollRect::OnDragFunc)
        .Method("OnEndDragFunc", &XScrollRect::OnEndDragFunc);
}

}  // namespace halcyon
