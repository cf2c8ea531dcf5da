/*
 * Measures what event dispatch, callback lists, timers and the object pool cost. Each benchmark
 * prepares its data first and hands only the repeated step to Measure. Those that start timers or
 * build scene objects clear the world at the end, so that their leftovers do not burden the next
 * one.
 */
#include <benchmark/benchmark.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/bench/Measure.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "framework/events/XEventDispatcher.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/time/TimeFacade.h"

namespace halcyon {
namespace {

struct Counter final : Counted {
    void Count() { ++calls; }
    void OnEvent(const Value&) { ++calls; }
    int calls = 0;
};

void DispatchEventToEightListeners(benchmark::State& state) {
    auto events = Make<XEventDispatcher>();
    std::vector<Ptr<Counter>> listeners;
    for (int i = 0; i < 8; ++i) {
        listeners.push_back(Make<Counter>());
        events->AddListener(300, {listeners.back().Get(), &Counter::OnEvent});
    }
    Measure(state, [&] { events->DispatchEvent(300, 5); });
}
BENCHMARK(DispatchEventToEightListeners);

void FrameListOfAThousand(benchmark::State& state) {
    CallbackChain<> list;  // the host's lists are these
    std::vector<Ptr<Counter>> callbacks;
    for (int i = 0; i < 1000; ++i) {
        callbacks.push_back(Make<Counter>());
        list.Add({callbacks.back().Get(), &Counter::Count});
    }
    Measure(state, [&] { list(); });
}
BENCHMARK(FrameListOfAThousand);

/// Timers that are due at different times, far away.
void StartTimers(int count) {
    XFacade::Init();
    // As 7919 shares no factor with 10,000, the remainders take each value from 0 to 9999 once,
    // out of order: 1 gives 7919, 2 gives 5838.
    for (int i = 0; i < count; ++i)
        TimeFacade::CallLater(1e6f + float(i * 7919 % count), [] {});
}

void StartAndStopOneOfTenThousandTimers(benchmark::State& state) {
    StartTimers(10'000);
    // An extra 5000 lies in the middle of the delays already waiting, so the timer belongs among
    // them rather than at an end.
    Measure(state, [] { TimeFacade::StopTimer(TimeFacade::CallLater(1e6f + 5000, [] {})); });
    World::Clear();
}
BENCHMARK(StartAndStopOneOfTenThousandTimers);

void IdleFrameWithTenThousandTimers(benchmark::State& state) {
    StartTimers(10'000);
    Measure(state, [] { FrameLoop::RunFrame(0.001); });
    World::Clear();
}
BENCHMARK(IdleFrameWithTenThousandTimers);

void TakeAndGiveBackATreeOfTen(benchmark::State& state) {
    PoolManager::Init();
    Ref<SceneObject> root = SceneObject::New("root");
    Ref<Transform> parent = root->GetTransform();
    // Every third child becomes the next parent: the root holds 1 to 3, child 3 holds 4 to 6 and
    // child 6 holds 7 to 9, which makes ten objects on four levels.
    for (int i = 1; i < 10; ++i) {
        Ref<SceneObject> child = SceneObject::New("child");
        child->GetTransform()->SetParent(parent);
        if (i % 3 == 0) parent = child->GetTransform();
    }
    const std::string path = "Effect/Hit.prefab";
    PoolManager::AddGameObjectPool(path, root);
    // Each round gives back what it took, so the next one can take it again.
    Measure(state, [&] { PoolManager::DestroyObject(PoolManager::LoadGameObject(path)); });
    World::Clear();
}
BENCHMARK(TakeAndGiveBackATreeOfTen);

}  // namespace
}  // namespace halcyon
