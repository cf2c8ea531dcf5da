/*
 * Passes pointer events on: the bubble gives them to another object, while the drag listener keeps
 * the event and runs its callbacks. Scripts reach the drag callbacks as properties, and the
 * bubble's receiver comes from the template.
 */
#include "ui/pointer/PointerListeners.h"

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"
#include "framework/pointer/XUIEventListener.h"

namespace halcyon {

void XUIEventBubble::OnBeginDrag(PointerEvent& event) {
    if (m_Receiver) EventSystem::HandOver(event, m_Receiver->GetObject());
}

void XUIEventBubble::OnPointerClick(PointerEvent& event) {
    if (!m_Receiver) return;
    // The listener is looked up at each click, so it may be added late; without one the click ends
    // here.
    if (Ref<XUIEventListener> listener = m_Receiver->GetComponent<XUIEventListener>())
        listener->OnPointerClick(event);
}

HALCYON_DESCRIBE(XUIEventBubble) {
    type.Implements<IBeginDragHandler>().Implements<IPointerClickHandler>().Stored(
        "m_EventReceiver", &XUIEventBubble::m_Receiver);
}

Ref<XUIDragEventListener> XUIDragEventListener::Get(const Ref<SceneObject>& object) {
    return object->GetOrAddComponent<XUIDragEventListener>();
}

void XUIDragEventListener::OnBeginDrag(PointerEvent& event) {
    // Set before the callbacks, as they take no event and can read it through CurrentPointerData.
    m_PointerData = &event;
    onBeginDrag();
}
void XUIDragEventListener::OnDrag(PointerEvent& event) {
    m_PointerData = &event;
    // The callback with the delta runs before the plain one.
    onDragCallback(GetObject(), event.delta);
    onDrag();
}
void XUIDragEventListener::OnEndDrag(PointerEvent& event) {
    // It is kept after the drag, so the last event stays readable.
    m_PointerData = &event;
    onEndDrag();
}

HALCYON_DESCRIBE(XUIDragEventListener) {
    type.Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>()
        .Method("Get", &XUIDragEventListener::Get)
        .Property("onDragCallback", &XUIDragEventListener::onDragCallback)
        .Property("onBeginDrag", &XUIDragEventListener::onBeginDrag)
        .Property("onDrag", &XUIDragEventListener::onDrag)
        .Property("onEndDrag", &XUIDragEventListener::onEndDrag)
        .Property("CurrentPointerData", &XUIDragEventListener::CurrentPointerData);
}

HALCYON_DESCRIBE(XUIEnableDisableListener) {
    type.Method("SetEnableDisableEvent", &XUIEnableDisableListener::SetEnableDisableEvent);
}

}  // namespace halcyon
