#include "engine/core/bench/Measure.h"
#include "game/home/HomeTerrain.h"

namespace halcyon {
namespace {

/// What every update with painted ground costs beside its changes.
void HomeUpdateTerrainUnchanged(benchmark::State& state) {
    HomeCells cells;
    cells.Create(156, 72);
    HomeTerrain terrain(cells);
    terrain.Create();
    const std::vector<int> grounds(std::size_t(cells.GetCount()), 1);
    terrain.SetTerrain(grounds);
    Measure(state, [&] { terrain.UpdateTerrain(grounds); });
    terrain.Release();
}
BENCHMARK(HomeUpdateTerrainUnchanged)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
