#pragma once

#include <benchmark/benchmark.h>

#include "engine/core/bench/Allocations.h"

namespace halcyon {

/// Shows what has been allocated since `before`, for each pass.
inline void ReportAllocations(benchmark::State& state, std::uint64_t before) {
    state.counters["allocations"] =
        benchmark::Counter(double(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}

/// Times the work once it is warm, and counts what it allocates.
template <class Work>
void Measure(benchmark::State& state, const Work& work) {
    work();
    const std::uint64_t before = CountAllocations();
    for (auto _ : state)
        work();
    ReportAllocations(state, before);
}

}  // namespace halcyon
