/*
 * Receives the pointer events of one object and passes them on as callbacks, telling long presses
 * from clicks. A press starts a routine that waits, and a release stops it. If the wait runs out
 * first, the press is remembered in m_LongPressed, and a click by the same event is then ignored.
 */
#include "framework/pointer/XUIEventListener.h"

#include "engine/core/Clock.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"

namespace halcyon {

Ref<XUIEventListener> XUIEventListener::Get(const Ref<SceneObject>& object) {
    return object->GetOrAddComponent<XUIEventListener>();
}

bool XUIEventListener::IsUIEvent() {
    return EventSystem::IsOverUi(Input::GetPointerPosition());
}

void XUIEventListener::OnCreated() {
    // The flag is read only here, so setting it after creation has no effect on the image. An
    // object that has it set needs an Image.
    if (m_IsAlphaHit) GetComponent<Image>()->SetHitThreshold(0.1f);
}

void XUIEventListener::OnPointerDown(PointerEvent& event) {
    IsOverGUI = true;
    m_PointerData = &event;
    m_LongPressed = nullptr;
    StopRoutine(std::exchange(m_LongPress, 0));  // of another finger
    onDown(GetObject());
    // Checked after onDown, so a listener that onDown adds still hears of this press.
    if (onLongPress) m_LongPress = StartRoutine(WaitForLongPress(&event));
}

Routine XUIEventListener::WaitForLongPress(Ptr<PointerEvent> press) {
    // With the default of 0.3 the wait is 0.4 seconds.
    co_await Wait::Seconds(m_LongPressTime + 0.1f);
    // The routine is past its wait, so a later press or release has nothing to stop.
    m_LongPress = 0;
    if (!IsEnabled()) co_return;  // it was switched off under the finger
    // Set before the callback, so that IgnoreLongPress can clear it from inside and let the click
    // through.
    m_LongPressed = press;
    XLogger::Guard([this] { onLongPress(GetObject()); });
}

void XUIEventListener::OnPointerUp(PointerEvent& event) {
    IsOverGUI = true;
    m_PointerData = &event;
    // Only the wait ends here. m_LongPressed stays for OnPointerClick to compare.
    StopRoutine(std::exchange(m_LongPress, 0));
    onUp(GetObject());
}

void XUIEventListener::OnPointerClick(PointerEvent& event) {
    m_PointerData = &event;
    // Compared by event, so a long press of one finger doesn't block the click of another. The end
    // of a drag is no click either.
    if (m_LongPressed == &event || event.dragging) return;
    const Ref<SceneObject> object = GetObject();  // a callback may destroy it
    // Both global dispatches run even when onClick is empty, but only a heard click sets IsOverGUI
    // and the time.
    GlobalEventListener::DispatchStartClickEventLister(object);
    if (onClick) {
        IsOverGUI = true;
        // Noted before the call, so onClick already reads the time of this click.
        m_LastClick = Clock::UnscaledTime();
        onClick(object);
    }
    GlobalEventListener::DispatchEndClickEventLister(object);
}

void XUIEventListener::OnPointerEnter(PointerEvent& event) {
    m_PointerData = &event;
    onEnter(GetObject());
}
void XUIEventListener::OnPointerExit(PointerEvent& event) {
    m_PointerData = &event;
    onExit(GetObject());
}

HALCYON_DESCRIBE(XUIEventListener) {
    type.Implements<IPointerDownHandler>()
        .Implements<IPointerUpHandler>()
        .Implements<IPointerClickHandler>()
        .Implements<IPointerEnterHandler>()
        .Implements<IPointerExitHandler>()
        .Stored("IsAlphaHit", &XUIEventListener::m_IsAlphaHit)
        .Method("Get", &XUIEventListener::Get)
        .Property("onClick", &XUIEventListener::onClick)
        .Property("onDown", &XUIEventListener::onDown)
        .Property("onUp", &XUIEventListener::onUp)
        .Property("onLongPress", &XUIEventListener::onLongPress)
        .Property("onEnter", &XUIEventListener::onEnter)
        .Property("onExit", &XUIEventListener::onExit)
        .Property("useDefaultSound", &XUIEventListener::m_UseDefaultSound)
        .Property("IsAlphaHit", &XUIEventListener::m_IsAlphaHit)
        .ReadOnly("last_onclick", &XUIEventListener::m_LastClick)
        .Method("ChangeLogPressTime", &XUIEventListener::ChangeLogPressTime)
        .Property("CurrentPointerData", &XUIEventListener::CurrentPointerData)
        .Property("IsOverGUI", &XUIEventListener::IsOverGUI)
        .Property("IsUIEvent", &XUIEventListener::IsUIEvent);
}

}  // namespace halcyon
