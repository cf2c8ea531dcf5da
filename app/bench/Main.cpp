/*
 * Measures what a frame costs the started game when nothing goes on, with a minimal UI made from
 * files in memory.
 */
#include "app/Main.h"

#include <benchmark/benchmark.h>

#include "app/GameStateManager.h"
#include "config/dynamic/FacadeDTable.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/scene/ObjectTemplate.h"

namespace halcyon {
namespace {

constexpr const char* kRoot = R"({
    "name": "UIRoot", "rect": {},
    "components": [{"class": "Canvas"}, {"class": "XUIManager", "mCacheRootGO": ".", "mOverlayCanvas": "."}],
    "children": [{"name": "UI_Launch", "rect": {}, "components": [{"class": "UI_Launch"}]}]
})";

/// All frame steps of the game when it has started and nothing happens: Main, timers, loaders, windows.
void TickWithNothingToDo(benchmark::State& state) {
    // The UI has to stand before Main is added. UI_Launch::Show() throws unless it finds an object
    // named UI_Launch, hence the child in kRoot.
    Assets::UseBuiltIn(OpenTestFiles({{"Root.prefab", kRoot}, {"BundleList.txt", ""}}));
    Assets::LoadBuiltIn<ObjectTemplate>("Root")->Instantiate();
    SceneObject::New("Main")->AddComponent<Main>();
    // After this the loop below makes no pass, but the cleaning up still happens.
    if (GameStateManager::GetInstance()->GetCurrentStateName().empty())
        state.SkipWithError("the game has not started");
    for (auto _ : state)
        World::RunFrameSteps();
    // The library may call this function several times to settle the number of iterations, so each
    // call has to leave nothing of its game to the next.
    World::Clear();
    GameStateManager::DestroyInstance();
    FacadeDTable::ClearXTable();
}
BENCHMARK(TickWithNothingToDo)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
