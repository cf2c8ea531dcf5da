#include "framework/text/StrExt.h"

#include <benchmark/benchmark.h>

#include "engine/core/bench/Allocations.h"

namespace halcyon {
namespace {

void FormatTwoArguments(benchmark::State& state) {
    int skin = 0;
    const std::uint64_t before = CountAllocations();
    for (auto _ : state)
        benchmark::DoNotOptimize(StrExt::Format("Monster/{0}_{1}.prefab", "wolf_of_the_north", ++skin));
    state.counters["allocations"] =
        benchmark::Counter(double(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FormatTwoArguments);

}  // namespace
}  // namespace halcyon
