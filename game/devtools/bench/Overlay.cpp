#include "engine/core/bench/Measure.h"
#include "engine/gui/Gui.h"
#include "engine/ui/tests/UiStage.h"
#include "game/devtools/XPerformance.h"

namespace halcyon {

static void PassOfTheOverlay(benchmark::State& state) {
    UiStage stage(1920, 1080);
    SceneObject::New("Overlay")->AddComponent<XPerformance>();
    DrawList overlay;
    Measure(state, [&] {
        overlay.Clear();
        Gui::RunPasses(&overlay);
    });
}
BENCHMARK(PassOfTheOverlay);

}  // namespace halcyon
