/*
 * Measures one downward ray against a floor of a thousand boxes, most of which it misses.
 */
#include "engine/core/bench/Measure.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

static void RayAgainst1000Boxes(benchmark::State& state) {
    // Rows of 40 make a grid of 40 by 25; the ray comes down on the box at (20, 12).
    for (int i = 0; i < 1000; ++i)
        SceneObject::New("Box")->AddComponent<BoxCollider>()->GetTransform()->SetPosition(
            {float(i % 40), 0, float(i / 40)});
    Measure(state, [] { benchmark::DoNotOptimize(Physics::Raycast({20, 10, 12}, {0, -1, 0}, 100, -1)); });
    World::Clear();
}
BENCHMARK(RayAgainst1000Boxes);

}  // namespace halcyon
