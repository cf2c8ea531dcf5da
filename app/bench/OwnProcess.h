#pragma once

#include <benchmark/benchmark.h>
#include <functional>
#include <string>

namespace halcyon {

/// Registers a benchmark that needs a process to itself, as the whole game does: it starts only once. The
/// program runs itself for it, and shows that run's time and counters. `measure` makes one pass, whose time
/// it sets; an Error of it is the benchmark's.
///
/// With HALCYON_BENCH_ALONE set there is no second process, which suits a profiler.
void RegisterInOwnProcess(const std::string& name, std::function<void(benchmark::State&)> measure);

}  // namespace halcyon
