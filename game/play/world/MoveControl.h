#pragma once

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class MobileJoystick;

/// Walks the own player by a joystick: up on the screen is ahead on the ground. The joystick's global events
/// are raised also when nobody can move.
class MoveControl final : public XBaseComponent {
    HALCYON_CLASS(MoveControl, XBaseComponent)
public:
    void SetData(const Value& data) override;  ///< an Error: it shows none

protected:
    void OnFirstFrame() override;

private:
    void OnMoveStart(Ref<MobileJoystick>, Vector2 axes);
    void OnMove(Ref<MobileJoystick>, Vector2 axes);
    void OnMoveEnd(Ref<MobileJoystick>);

    Ref<MobileJoystick> m_Joystick;
};

}  // namespace halcyon
