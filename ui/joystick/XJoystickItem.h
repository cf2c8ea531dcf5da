#pragma once

#include "ui/joystick/MobileJoystick.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// The joystick of its object as a widget: each of its events goes to one callback, which can be replaced.
class XJoystickItem final : public XBaseComponent {
    HALCYON_CLASS(XJoystickItem, XBaseComponent)
public:
    template <class... A>
    using Slot = Callback<void(Ref<MobileJoystick> joystick, A...)>;
    struct Slots {
        Slot<Vector2> touchStart, moveStart, move;
        Slot<> touching, moveEnd, touchUp, click, touchCancel;
        Slot<bool> cancelingState;
    };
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

}  // namespace halcyon
