/*
 * Measures how long a scene grid takes to follow a view that jumps to and fro among many sprites.
 */
#include "engine/core/Random.h"
#include "engine/core/bench/Measure.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "game/play/world/SceneGridManager.h"

namespace halcyon {
namespace {

/// The view crosses the edge of a cell, among 20,000 objects on 600 × 600 units.
void SceneryRescan(benchmark::State& state) {
    const Ref<SceneObject> root = SceneObject::New("Scenery");
    // A fixed seed gives the same scatter in each run, so that results can be compared.
    Random random(1);
    for (int i = 0; i < 20000; ++i) {
        const Ref<SceneObject> prop = SceneObject::New("Prop");
        prop->GetTransform()->SetParent(root->GetTransform());
        prop->GetTransform()->SetPosition({random.Float(-300, 300), 0, random.Float(-300, 300)});
        prop->AddComponent<SpriteRenderer>();
    }
    // Added last, when all props already hang below the root.
    const Ref<SceneGridManager> grid = root->AddComponent<SceneGridManager>();
    float x = 5;
    // x swings between two values: 12 - 5 = 7, then 12 - 7 = 5.
    Measure(state, [&] { grid->SetLookPosition({x = 12 - x, 0, 0}); });
    root->DestroyNow();
}
BENCHMARK(SceneryRescan)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
