/*
 * Measures lookups of a bundle by asset path and hits in the asset cache, next to a plain
 * std::unordered_map with as many paths, so that the difference shows what the classes add. PathOf
 * makes the paths for both sides, so they work on equal texts. The repeated lookups cycle through
 * paths made before the timed loop, which keeps the making of strings out of their figures.
 */
#include <benchmark/benchmark.h>

#include "assets/XAssetConfig.h"
#include "assets/load/XAssetCache.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

std::string PathOf(int number) {
    return "ui/icon/item/icon_item_" + Text::From(number) + ".png";
}

// Fifty neighbouring assets share a bundle, so the list names 2,000 bundles: asset 149 is in
// a_ui_icon_item2.bundle.
Ptr<XAssetConfig> MakeAssetMap() {
    const auto map = Make<XAssetConfig>();
    for (int i = 0; i < 100'000; ++i)
        map->assetList.push_back({"a_ui_icon_item" + Text::From(i / 50) + ".bundle", PathOf(i)});
    return map;
}

void BuildAnAssetMapOfAHundredThousand(benchmark::State& state) {
    for (auto _ : state) {
        // Each pass needs a fresh map, so that the lookup below is the first one in it. Filling
        // the list is not timed, but releasing the map at the end of the pass is.
        state.PauseTiming();
        const auto map = MakeAssetMap();
        state.ResumeTiming();
        benchmark::DoNotOptimize(map->GetBundleName(PathOf(5)));
    }
}
BENCHMARK(BuildAnAssetMapOfAHundredThousand)->Unit(benchmark::kMillisecond);

std::unordered_map<std::string, int> MapOf(int count) {
    std::unordered_map<std::string, int> map;
    for (int i = 0; i < count; ++i)
        map.emplace(PathOf(i), i);
    return map;
}

/// The bare cost: a map of the same texts.
void FillAMapOfAHundredThousand(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(MapOf(100'000));
}
BENCHMARK(FillAMapOfAHundredThousand)->Unit(benchmark::kMillisecond);

std::vector<std::string> PathsToFind() {
    std::vector<std::string> paths;
    // 7919 shares no factor with 100,000, so the 1,024 numbers all differ: 13 gives 102,947 and so
    // 2,947. The largest product is about 8.1 million and fits an int.
    for (int i = 0; i < 1024; ++i)
        paths.push_back(PathOf(i * 7919 % 100'000));
    return paths;
}

void FindABundleByPath(benchmark::State& state) {
    const auto map = MakeAssetMap();
    const std::vector<std::string> paths = PathsToFind();
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(map->GetBundleName(paths[++next % paths.size()]));
}
BENCHMARK(FindABundleByPath);

/// The bare cost.
void FindATextInAMapOfAHundredThousand(benchmark::State& state) {
    const auto map = MapOf(100'000);
    const std::vector<std::string> paths = PathsToFind();
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(map.find(paths[++next % paths.size()]));
}
BENCHMARK(FindATextInAMapOfAHundredThousand);

void HitTheAssetCache(benchmark::State& state) {
    XAssetCache cache;
    const auto asset = Make<TextAsset>();
    std::vector<std::string> paths;
    // Only paths added here are looked up below.
    for (int i = 0; i < 200; ++i)
        cache.Add(paths.emplace_back(PathOf(i)), asset);
    Ptr<Asset> found;
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            cache.TryGet(paths[++next % paths.size()], &TextAsset::StaticType(), &found));
}
BENCHMARK(HitTheAssetCache);

/// The bare cost.
void FindATextInAMapOfTwoHundred(benchmark::State& state) {
    const auto map = MapOf(200);
    std::vector<std::string> paths;
    for (int i = 0; i < 200; ++i)
        paths.push_back(PathOf(i));
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(map.find(paths[++next % paths.size()]));
}
BENCHMARK(FindATextInAMapOfTwoHundred);

}  // namespace
}  // namespace halcyon
