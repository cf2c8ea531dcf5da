/*
 * Moves the selection among controls by keyboard: each frame it looks for a key that went down and
 * asks the selected control for its neighbour in that direction.
 */
#include "engine/controls/Selectable.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// While a control is selected, Tab and the arrow keys select its neighbours.
class InputNavigator final : public Component {
    HALCYON_CLASS(InputNavigator, Component)
protected:
    void OnFrame() override;
};

void InputNavigator::OnFrame() {
    // Tab goes the same way as Right. If several go down in one frame, the first in this list wins
    // and the others are passed over.
    constexpr struct {
        const char* key;
        Vector2 direction;
    } kKeys[] = {{"Tab", {1, 0}}, {"Right", {1, 0}}, {"Left", {-1, 0}}, {"Up", {0, 1}}, {"Down", {0, -1}}};

    const Ref<SceneObject> selected = EventSystem::GetSelected();
    if (!selected) return;
    for (const auto& [key, direction] : kKeys) {
        if (!Input::DidKeyGoDown(key)) continue;
        const Ref<Selectable> control = selected->GetComponent<Selectable>();
        if (const Ref<Selectable> next = control ? control->FindNeighbor(direction) : nullptr) next->Select();
        return;
    }
}

HALCYON_DESCRIBE(InputNavigator) {}

}  // namespace halcyon
