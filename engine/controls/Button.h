#pragma once

#include "engine/controls/Selectable.h"
#include "engine/object/CallbackChain.h"

namespace halcyon {

class Button : public Selectable, public IPointerClickHandler {
    HALCYON_CLASS(Button, Selectable)
public:
    CallbackChain<> Clicked;  ///< a press that has become a drag does not count

    void OnPointerClick(PointerEvent& event) override;
};

}  // namespace halcyon
