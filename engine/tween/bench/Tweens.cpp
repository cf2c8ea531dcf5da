/*
 * Measures the time and allocations of passes over many running tweens and sequences, and the cost
 * of starting and killing one. The first two run a pass before they count, so that beginning the
 * tweens stays out of the result, and end by clearing the world and running once more, which kills
 * the tweens that lost their targets.
 */
#include "engine/tween/Tweens.h"

#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "engine/scene/World.h"
#include "engine/tween/TweenRunner.h"

namespace halcyon {
namespace {

/// A frame of running tweens, each on an object of its own.
void RunningTweens(benchmark::State& state) {
    for (int i = 0; i < state.range(0); ++i)
        Tweens::MoveLocally(SceneObject::New("moved")->GetTransform(), {10, 20, 30}, 1)
            ->SetLoops(-1, LoopKind::BackAndForth);
    TweenRunner::Get().Run();
    const std::uint64_t before = CountAllocations();
    for (auto _ : state) {
        // One turn of 1 s takes about 62 such steps; endless loops keep the tweens busy however
        // long the measurement lasts.
        Clock::Advance(0.016);
        TweenRunner::Get().Run();
    }
    ReportAllocations(state, before);
    World::Clear();
    TweenRunner::Get().Run();
}
BENCHMARK(RunningTweens)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);

void RunningSequences(benchmark::State& state) {
    for (int i = 0; i < 1000; ++i) {
        Ref<Transform> object = SceneObject::New("moved")->GetTransform();
        Tweens::NewSequence()
            ->Append(Tweens::MoveLocally(object, {10, 0, 0}, 0.5f))
            ->Append(Tweens::Scale(object, {2, 2, 2}, 0.5f))
            ->SetLoops(-1);
    }
    TweenRunner::Get().Run();
    const std::uint64_t before = CountAllocations();
    for (auto _ : state) {
        Clock::Advance(0.016);
        TweenRunner::Get().Run();
    }
    ReportAllocations(state, before);
    World::Clear();
    TweenRunner::Get().Run();
}
BENCHMARK(RunningSequences)->Unit(benchmark::kMicrosecond);

void StartAndKillTween(benchmark::State& state) {
    Ref<Transform> object = SceneObject::New("moved")->GetTransform();
    for (auto _ : state) {
        Tweens::MoveLocally(object, {1, 2, 3}, 1)->Kill();
        // The pass closes the gap that the killed tween left; without it the runner's list would
        // grow with every iteration.
        TweenRunner::Get().Run();
    }
    World::Clear();
}
BENCHMARK(StartAndKillTween);

}  // namespace
}  // namespace halcyon
