#include "ui/joystick/XJoystickItem.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

using Slots = XJoystickItem::Slots;

template <auto Slot>
void Set(XJoystickItem& item, const std::remove_reference_t<decltype(Slots().*Slot)>& callback) {
    item.slots.*Slot = callback;
}

}  // namespace

template <class... A>
void XJoystickItem::Relay(MobileJoystick::Event<A...>& event, const Slot<A...>& slot) {
    event.Add({this, [&slot](Ref<MobileJoystick> joystick, A... values) { slot(joystick, values...); }});
}

void XJoystickItem::OnInitComponent() {
    m_Joystick = GetComponent<MobileJoystick>();
    if (!m_Joystick) return;
    Relay(m_Joystick->onTouchStart, slots.touchStart);
    Relay(m_Joystick->onMoveStart, slots.moveStart);
    Relay(m_Joystick->onMove, slots.move);
    Relay(m_Joystick->onTouching, slots.touching);
    Relay(m_Joystick->onMoveEnd, slots.moveEnd);
    Relay(m_Joystick->onTouchUp, slots.touchUp);
    Relay(m_Joystick->onClick, slots.click);
    Relay(m_Joystick->OnTouchCancel, slots.touchCancel);
    Relay(m_Joystick->OnCancelingState, slots.cancelingState);
}

void XJoystickItem::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    slots = {};
}

HALCYON_DESCRIBE(XJoystickItem) {
    type.Property("Joystick", &XJoystickItem::GetJoystick)
        .Extension("SetOnTouchStartCallback", &Set<&Slots::touchStart>)
        .Extension("SetOnMoveStartCallback", &Set<&Slots::moveStart>)
        .Extension("SetOnMoveCallback", &Set<&Slots::move>)
        .Extension("SetOnTouchingCallback", &Set<&Slots::touching>)
        .Extension("SetOnMoveEndCallback", &Set<&Slots::moveEnd>)
        .Extension("SetOnTouchUpCallback", &Set<&Slots::touchUp>)
        .Extension("SetOnClickCallback", &Set<&Slots::click>)
        .Extension("SetOnTouchCancelCallback", &Set<&Slots::touchCancel>)
        .Extension("SetOnCancelingStateCallback", &Set<&Slots::cancelingState>);
}

}  // namespace halcyon
