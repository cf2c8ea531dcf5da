#pragma once

#include <string_view>

#include "engine/text/TextStyle.h"

namespace halcyon {

class DrawList;

struct GuiStyle {
    /// One for all who need no other; it may be changed in place.
    static GuiStyle& Shared();

    int fontSize = 0;  ///< in pixels; 0 is the default
    Color color{1, 1, 1, 1};
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
};

/// Labels and buttons for developers, over everything else. Components state them anew in each `OnGui`, which
/// runs once for each click and then once for the picture. Rectangles are pixels from the upper left, y down.
///
///     void OnGui() override { if (Gui::Button({0, 0, 150, 60}, "Close")) Destroy(); }
namespace Gui {

/// Neither wrapped nor cut off.
void Label(Rect place, std::string_view text, const GuiStyle& style = {});
bool Button(Rect place, std::string_view text);  ///< whether it is clicked in this pass

// The same below each other, from the upper left. They begin below a label that has taken that corner.
void Label(std::string_view text, const GuiStyle& style = {});
bool Button(std::string_view text);

// For the frame loop.
void ClaimTouches();  ///< those that come down on a button reach neither the UI nor the world
void RunPasses(DrawList* overlay);

}  // namespace Gui
}  // namespace halcyon
