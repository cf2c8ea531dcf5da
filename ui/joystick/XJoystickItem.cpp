/*
 * Passes the events of the MobileJoystick on the same object to replaceable callbacks.
 * Initialisation finds the joystick and adds one relay to each event. The relays refer to the
 * fields of slots instead of copying them, so callbacks may be set before or after that, and in
 * any order.
 */
#include "engine/object/ClassBuilder.h"
#include "ui/joystick/MobileJoystick.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// The joystick of its object as a widget: each of its events goes to one callback, which can be replaced.
class XJoystickItem final : public XBaseComponent {
    HALCYON_CLASS(XJoystickItem, XBaseComponent)
public:
    template <class... A>
    using Slot = Callback<void(Ref<MobileJoystick> joystick, A...)>;
    // Grouped by what follows the joystick in the call: a vector, nothing or a flag.
    struct Slots {
        Slot<Vector2> touchStart, moveStart, move;
        Slot<> touching, moveEnd, touchUp, click, touchCancel;
        Slot<bool> cancelingState;
    };
    // The relays keep references to these fields, so a callback is replaced by assigning to its
    // field.
    Slots slots;

    const Ref<MobileJoystick>& GetJoystick() const { return m_Joystick; }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;

private:
    template <class... A>
    void Relay(MobileJoystick::Event<A...>& event, const Slot<A...>& slot);

    Ref<MobileJoystick> m_Joystick;
};

namespace {

using Slots = XJoystickItem::Slots;

// The field is a template argument, so each setter is a function of its own whose address can be
// described. Slots() is a temporary, which makes the type of the member expression an rvalue
// reference; that is stripped to get the plain callback type.
template <auto Slot>
void Set(XJoystickItem& item, const std::remove_reference_t<decltype(Slots().*Slot)>& callback) {
    item.slots.*Slot = callback;
}

}  // namespace

template <class... A>
void XJoystickItem::Relay(MobileJoystick::Event<A...>& event, const Slot<A...>& slot) {
    // Captured by reference, the slot is read when the event fires. A copy would keep the callback
    // of the moment of hooking and miss later ones.
    event.Add({this, [&slot](Ref<MobileJoystick> joystick, A... values) { slot(joystick, values...); }});
}

void XJoystickItem::OnInitComponent() {
    m_Joystick = GetComponent<MobileJoystick>();
    // Without a joystick nothing is hooked; callbacks can still be set, but no event reaches them.
    if (!m_Joystick) return;
    // The value types are deduced from both arguments, so pairing an event with a slot of another
    // signature does not compile.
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
    // Lets go of the callbacks and what they captured. Assigning in place keeps the references in
    // the relays valid.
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
