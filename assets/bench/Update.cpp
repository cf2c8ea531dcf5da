#include <benchmark/benchmark.h>

#include "assets/XBundleUtils.h"
#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

const std::string kPiece(16 << 10, 'b');  // as a transfer hands them over
constexpr int kPieces = 1024;

/// What a transfer does with the body of a bundle.
void DigestWhileWriting(benchmark::State& state) {
    Digest digest(DigestKind::Md5);
    for (auto _ : state) {
        FileWriter file("/dev/shm/halcyon-bench");  // unfinished, so it leaves nothing behind
        for (int i = 0; i < kPieces; ++i) {
            digest.Add(kPiece);
            file.Add(kPiece);
        }
        benchmark::DoNotOptimize(digest.Finish());
    }
    state.SetBytesProcessed(state.iterations() * kPieces * kPiece.size());
}
BENCHMARK(DigestWhileWriting);

/// The bare cost.
void DigestAlone(benchmark::State& state) {
    const std::string bundle(kPieces * kPiece.size(), 'b');
    for (auto _ : state)
        benchmark::DoNotOptimize(Digest::Of(DigestKind::Md5, bundle));
    state.SetBytesProcessed(state.iterations() * bundle.size());
}
BENCHMARK(DigestAlone);

std::string ListOf(int count) {
    std::string text = "//***\n";
    for (int i = 0; i < count; ++i)
        text += "a_ui_icon_item" + Text::From(i) + ".bundle," + Digest::Of(DigestKind::Md5, Text::From(i)) +
                "," + Text::From(1000 + i) + ",17,,1\n";
    return text;
}

void ParseAListOfTwentyThousand(benchmark::State& state) {
    const std::string text = ListOf(20'000);
    for (auto _ : state)
        benchmark::DoNotOptimize(XBundleUtils::toBundleDict(text));
}
BENCHMARK(ParseAListOfTwentyThousand)->Unit(benchmark::kMillisecond);

/// The bare cost: the lines and their fields, and nothing made of them.
void SplitAListOfTwentyThousand(benchmark::State& state) {
    const std::string text = ListOf(20'000);
    for (auto _ : state)
        for (const std::string_view line : Text::Split(text, "\n"))
            benchmark::DoNotOptimize(Text::Split(line, ","));
}
BENCHMARK(SplitAListOfTwentyThousand)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon
