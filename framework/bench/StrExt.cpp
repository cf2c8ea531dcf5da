/*
 * Measures the time and the allocations of formatting a text and a growing number; DoNotOptimize
 * keeps the unused result from being optimised away.
 */
#include "framework/text/StrExt.h"

#include <benchmark/benchmark.h>

#include "engine/core/bench/Measure.h"

namespace halcyon {
namespace {

void FormatTwoArguments(benchmark::State& state) {
    int skin = 0;
    const std::uint64_t before = CountAllocations();
    for (auto _ : state)
        benchmark::DoNotOptimize(StrExt::Format("Monster/{0}_{1}.prefab", "wolf_of_the_north", ++skin));
    ReportAllocations(state, before);
}
BENCHMARK(FormatTwoArguments);

}  // namespace
}  // namespace halcyon
