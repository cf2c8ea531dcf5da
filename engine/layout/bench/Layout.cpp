/*
 * Measures how long a frame takes with 1000 labels in lists, once with nothing changing and once
 * with one label changing its height each time. Lists builds the scene and runs a first frame, so
 * the initial layout stays out of the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/app/FrameLoop.h"
#include "engine/layout/ContentSizeFitter.h"
#include "engine/layout/LinearLayoutGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

/// 20 lists of 50 texts, each as high as its text.
class Lists {
public:
    Lists() {
        for (int i = 0; i < 20; ++i) {
            auto& list = m_Stage.Add<VerticalLayoutGroup>({float(i) * 100, 0, 100, 2000});
            list.GetObject()->AddComponent<ContentSizeFitter>()->SetVerticalFit(ContentFit::Preferred);
            for (int cell = 0; cell < 50; ++cell) {
                // Filled list by list, so indices 0 to 49 belong to the first list.
                labels.push_back(&m_Stage.Add<Label>({0, 0, 100, 20}, list.GetTransform().Get()));
                labels.back()->GetObject()->AddComponent<ContentSizeFitter>()->SetVerticalFit(
                    ContentFit::Preferred);
                labels.back()->SetText("No. " + std::to_string(cell));
            }
        }
        // Works off the marks that building the scene has left.
        FrameLoop::RunFrame(0.01);
    }
    std::vector<Label*> labels;

private:
    UiStage m_Stage{2000, 2000};
};

// The cost of a frame in which no text changes.
void FrameOfStillLists(benchmark::State& state) {
    Lists lists;
    for (auto _ : state)
        FrameLoop::RunFrame(0.01);
}
BENCHMARK(FrameOfStillLists)->Unit(benchmark::kMicrosecond);

/// A text grows and shrinks by a line, and the cells below it follow.
void FrameWithAGrowingCell(benchmark::State& state) {
    Lists lists;
    for (int i = 0; auto _ : state) {
        // Alternates from two lines to one, so the text differs in every iteration; index 5 is the
        // sixth cell of the first list.
        lists.labels[5]->SetText(++i % 2 == 0 ? "one line" : "two\nlines");
        FrameLoop::RunFrame(0.01);
    }
}
BENCHMARK(FrameWithAGrowingCell)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
