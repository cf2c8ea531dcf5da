/*
 * Times core operations: digest, cipher, map, JSON, number text and call stack. Inputs that are
 * not part of the measurement are built before the loop over the state, since only that loop is
 * timed. Results go to DoNotOptimize so that the compiler cannot drop the work.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Cipher.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

void DigestOfBundle(benchmark::State& state) {
    // 4 << 20 is 4,194,304 bytes, large enough that the set-up of a digest hardly shows.
    const std::string bundle(4 << 20, 'b');
    for (auto _ : state)
        benchmark::DoNotOptimize(Digest::Of(DigestKind::Md5, bundle));
    state.SetBytesProcessed(state.iterations() * bundle.size());
}
BENCHMARK(DigestOfBundle);

void DecryptBundle(benchmark::State& state) {
    // Not const, because the cipher works in place: each pass runs over the output of the one
    // before. The 16-byte key also serves as the nonce.
    std::string bundle(4 << 20, 'b');
    const std::string key(16, 'k');
    for (auto _ : state)
        ApplyCipher(bundle, key, key);
    state.SetBytesProcessed(state.iterations() * bundle.size());
}
BENCHMARK(DecryptBundle);

OrderedMap<std::string, int> MapOfPaths(int count) {
    OrderedMap<std::string, int> map;
    for (int i = 0; i < count; ++i)
        map["ui/window/icons/item_" + std::to_string(i) + ".png"] = i;
    return map;
}

void FindPath(benchmark::State& state) {
    const auto map = MapOfPaths(100'000);
    // 77777 is below the count of 100,000, so the search finds its entry.
    const std::string path = "ui/window/icons/item_77777.png";
    for (auto _ : state)
        benchmark::DoNotOptimize(map.Find(path));
}
BENCHMARK(FindPath);

void BuildMapOfPaths(benchmark::State& state) {
    // The time includes making the key strings and destroying the map.
    for (auto _ : state)
        benchmark::DoNotOptimize(MapOfPaths(100'000));
}
BENCHMARK(BuildMapOfPaths)->Unit(benchmark::kMillisecond);

void ParseJson(benchmark::State& state) {
    Json json;
    for (int i = 0; i < 1000; ++i)
        json["items"].Add(Json::Parse(R"({"id":7,"name":"sword","price":2.5,"tags":["a","b"]})"));
    // Written out once up front, so the loop times reading alone, on a list of 1000 equal items.
    const std::string text = json.Write();
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Parse(text));
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ParseJson);

void TextOfFloat(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(Text::From(123.456f));
}
BENCHMARK(TextOfFloat);

void CallStack(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(CallStackText());
}
BENCHMARK(CallStack);

}  // namespace
}  // namespace halcyon
