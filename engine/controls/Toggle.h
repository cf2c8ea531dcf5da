#pragma once

#include "engine/controls/Selectable.h"
#include "engine/object/CallbackChain.h"

namespace halcyon {

/// On or off. A click changes it.
class Toggle : public Selectable, public IPointerClickHandler {
    HALCYON_CLASS(Toggle, Selectable)
public:
    bool IsOn() const { return m_IsOn; }
    void SetOn(bool on);
    CallbackChain<bool> ValueChanged;

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnEnabled() override;

private:
    bool m_IsOn = false;
    Ref<Graphic> m_CheckMark;  // shown while it is on
};

}  // namespace halcyon
