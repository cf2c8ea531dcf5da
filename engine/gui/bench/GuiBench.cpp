/*
 * Measures RunPasses without clicks over four panels, one of which has all ten buttons. The texts
 * stay the same, so elements are reused. The overlay is cleared in each round, or its items would
 * pile up.
 */
#include "engine/core/bench/Measure.h"
#include "engine/gui/Gui.h"
#include "engine/gui/GuiPanel.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {

static void GuiPassOf4LabelsAnd10Buttons(benchmark::State& state) {
    UiStage stage(1280, 720);
    for (const int buttons : {10, 0, 0, 0}) {
        const Ref<GuiPanel> panel = SceneObject::New("Panel")->AddComponent<GuiPanel>();
        panel->label = "total: 120.25/256.00 heap:33.10/64.00";
        panel->buttons.assign(std::size_t(buttons), "A button");
    }
    DrawList overlay;
    Measure(state, [&] {
        overlay.Clear();
        Gui::RunPasses(&overlay);
    });
}
BENCHMARK(GuiPassOf4LabelsAnd10Buttons);

}  // namespace halcyon
