/*
 * Times SetText and Place together for short labels and a wrapped Thai text. Fonts are loaded
 * before the timed loop, and one layout and one atlas serve all rounds, so their later rounds
 * start with what earlier ones left there.
 */
#include "engine/text/TextLayout.h"

#include <benchmark/benchmark.h>

#include "engine/text/tests/TestFonts.h"

namespace halcyon {
namespace {

void LayText(benchmark::State& state, std::string_view text, float width) {
    const FontStack fonts = PackagedFonts("zh-Hans");
    GlyphAtlas atlas;
    TextLayout layout;
    for (auto _ : state) {
        layout.SetText(text, {}, fonts);
        layout.Place({0, 0, width, 200}, 1, atlas);
        // Keeps the compiler from dropping work whose result nobody reads.
        benchmark::DoNotOptimize(layout.Quads().data());
    }
}

BENCHMARK_CAPTURE(LayText, HanLabel, "确认", 300.0f);
BENCHMARK_CAPTURE(LayText, NumberLabel, "1234/5000", 300.0f);
BENCHMARK_CAPTURE(LayText, MarkedName, "<color=#ffc054><size=24>Lv.12</size></color> 青蛙王子", 300.0f);
BENCHMARK_CAPTURE(LayText, WrappedThai, "ข้อมูลที่จำเป็นต้องอัพเดต ยืนยันที่จะดำเนินการหรือไม่?", 200.0f);

}  // namespace
}  // namespace halcyon
