#include "engine/core/Random.h"
#include "engine/core/bench/Measure.h"
#include "engine/navigation/Navigator.h"
#include "engine/navigation/tests/TestMaps.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon::test {
namespace {

Rows Scattered(int side, int percentBlocked) {
    Random random(1);
    Rows rows(side, std::string(side, '.'));
    for (int z = 3; z < side - 3; ++z)
        for (char& cell : rows[z])
            if (random.Int(0, 100) < percentBlocked) cell = '#';
    return rows;
}

/// A joystick's step on a mesh of 50,000 nodes; one in five runs into a wall.
void MoveNearestPosition(benchmark::State& state) {
    constexpr int kSide = 158;
    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();
    paths->GetNavigator()->SetMap(NavMap(PackMesh(Scattered(kSide, 20))));
    Random random(2);
    Measure(state, [&] {
        const Vector3 here{random.Float(0, kSide), 0, random.Float(0, kSide)};
        benchmark::DoNotOptimize(paths->GetMoveNearestPosition(here + Vector3(0.4f, 0, 0.3f), here));
    });
    PathFindingManager::DestroyInstance();
}
BENCHMARK(MoveNearestPosition)->Unit(benchmark::kMicrosecond);

/// From corner to corner of 512 × 512 cells, so many per cent of which are blocked.
void PathOverAGrid(benchmark::State& state) {
    const NavMap map(PackGrid(Scattered(512, int(state.range(0)))));
    PathSearch search;
    Measure(state, [&] {
        search.Start(map.FindNearest({0.5f, 0.5f}, {}), map.FindNearest({500.3f, 511.5f}, {}), {});
        int budget = 1 << 30;
        search.Advance(budget);
    });
    state.counters["corners"] = double(search.GetPath().size());
}
BENCHMARK(PathOverAGrid)->Arg(0)->Arg(10)->Arg(30)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon::test
