#include <benchmark/benchmark.h>

#include "engine/core/Encoding.h"
#include "sdk/records/RecordQueue.h"

namespace halcyon::pelican {
namespace {

DBItems FullQueue() {
    DBItems items;
    for (int i = 0; i < 500; ++i)
        items.push_back(Make<DBItem>(DBModelUtil::CreateLogDict(
            "Error: no such window " + std::to_string(i * 7919), "Error", {}, {})));
    return items;
}

void SdkBatchOf500(benchmark::State& state) {
    const DBItems items = FullQueue();
    for (auto _ : state)
        Make<LogRequest>()->Fill("bench", DBModelUtil::ConvertToJsonStringOfDBItemList(items));
}
BENCHMARK(SdkBatchOf500)->Unit(benchmark::kMillisecond);

void SdkBatchGzipAlone(benchmark::State& state) {
    const std::string batch = DBModelUtil::ConvertToJsonStringOfDBItemList(FullQueue());
    for (auto _ : state)
        benchmark::DoNotOptimize(Gzip(batch));
}
BENCHMARK(SdkBatchGzipAlone)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace halcyon::pelican
