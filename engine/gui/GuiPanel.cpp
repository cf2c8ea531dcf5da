/*
 * Shows a label and under it one button per string, and passes a click on to the listeners. With
 * place {4, 4, 200, 36} the label is at y 4 and the buttons at 40, 76 and so on.
 */
#include "engine/gui/GuiPanel.h"

#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void GuiPanel::OnGui() {
    Rect row = place;
    Gui::Label(row, label, {.vertical = VerticalAlign::Middle});
    for (const std::string& button : buttons) {
        row.y += row.height;
        if (Gui::Button(row, button)) return Clicked(std::string(button));  // a listener may change the list
    }
}

HALCYON_DESCRIBE(GuiPanel) {
    type.Setting("place", &GuiPanel::place)
        .Setting("label", &GuiPanel::label)
        .Setting("buttons", &GuiPanel::buttons)
        .Property("Clicked", &GuiPanel::Clicked);
}

}  // namespace halcyon
