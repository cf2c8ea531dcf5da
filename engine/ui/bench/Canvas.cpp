#include "engine/ui/Canvas.h"

#include <benchmark/benchmark.h>

#include "engine/core/bench/Measure.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

/// A screen of 2,000 labels, each on a background of its own.
class LabelScreen {
public:
    LabelScreen() {
        for (int i = 0; i < 2000; ++i) {
            const Rect cell{float(i % 25) * 80, float(i / 25) * 25, 80, 25};
            backgrounds.push_back(&m_Stage.Add(cell, {0.2f, 0.2f, 0.3f, 1}));
            labels.push_back(&m_Stage.Add<Label>(cell));
            labels.back()->SetText("No. " + std::to_string(i));
            labels.back()->SetFontSize(16);
        }
        Draw();
        Draw();
    }
    void Draw() {
        m_Device.Forget();
        m_Renderer.DrawFrame();
    }

    /// Runs `step` again and again, and counts draws and allocations.
    template <class Step>
    void Measure(benchmark::State& state, Step step) {
        step();
        const std::uint64_t before = CountAllocations();
        for (auto _ : state)
            step();
        ReportAllocations(state, before);
        state.counters["draws"] = double(m_Device.Draws().size());
    }

    std::vector<Graphic*> backgrounds;
    std::vector<Label*> labels;

private:
    RecordingDevice m_Device;
    FrameRenderer m_Renderer{m_Device};
    UiStage m_Stage{2000, 2000};
};

void StillLabels(benchmark::State& state) {
    LabelScreen screen;
    screen.Measure(state, [&] { screen.Draw(); });
}
BENCHMARK(StillLabels)->Unit(benchmark::kMicrosecond);

/// All of them move, as in a list that is dragged.
void MovingLabels(benchmark::State& state) {
    LabelScreen screen;
    Transform& canvas = *screen.labels[0]->GetTransform()->GetParent();
    screen.Measure(state, [&, x = 0.0f]() mutable {
        canvas.SetLocalPosition({x = 1 - x, 0});
        screen.Draw();
    });
}
BENCHMARK(MovingLabels)->Unit(benchmark::kMicrosecond);

/// One text changes, and the hierarchy too: a cell comes to the front.
void ChangingLabel(benchmark::State& state) {
    LabelScreen screen;
    screen.Measure(state, [&, i = 0]() mutable {
        screen.labels[5]->SetText(std::to_string(++i % 100));
        screen.labels[5]->GetTransform()->SetSiblingIndex(i % 2 == 0 ? 10 : 11);
        screen.Draw();
    });
}
BENCHMARK(ChangingLabel)->Unit(benchmark::kMicrosecond);

/// Which graphics lie under a pointer.
void HitTest2000Graphics(benchmark::State& state) {
    LabelScreen screen;
    for (Label* label : screen.labels)
        label->SetHittable(false);
    std::vector<Graphic*> hits;
    for (auto _ : state) {
        hits.clear();
        for (Canvas* canvas : Canvas::GetShown())
            canvas->FindHits({500, 500}, hits);
        benchmark::DoNotOptimize(hits.data());
    }
    state.counters["hits"] = double(hits.size());
}
BENCHMARK(HitTest2000Graphics)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
