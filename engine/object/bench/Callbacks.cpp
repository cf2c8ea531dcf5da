#include <benchmark/benchmark.h>
#include <deque>

#include "engine/object/CallbackChain.h"

namespace halcyon {
namespace {

class Listener : public Object {
public:
    void Hear(int word) { heard += word; }
    int heard = 0;
};

/// Bar: 100 ns for 8 listeners, 10 µs for the 1,000 callbacks of a frame list.
void CallbackChainPass(benchmark::State& state) {
    std::deque<Listener> listeners(std::size_t(state.range(0)));
    CallbackChain<int> chain;
    for (Listener& listener : listeners)
        chain.Add({&listener, &Listener::Hear});
    for (auto _ : state)
        chain(1);
    benchmark::DoNotOptimize(listeners.front().heard);
}
BENCHMARK(CallbackChainPass)->Arg(8)->Arg(1000);

}  // namespace
}  // namespace halcyon
