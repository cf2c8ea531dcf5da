#pragma once

#include <string>
#include <vector>

#include "engine/object/CallbackChain.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// A label and buttons of the debug GUI for scenes and scripts, which have no hook of their own for it.
class GuiPanel : public Component {
    HALCYON_CLASS(GuiPanel, Component)
public:
    Rect place{4, 4, 200, 36};  ///< of the label; the buttons follow below it
    std::string label;
    std::vector<std::string> buttons;
    CallbackChain<std::string> Clicked;  ///< with the button's text

protected:
    void OnGui() override;
};

}  // namespace halcyon
