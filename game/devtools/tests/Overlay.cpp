/*
 * Checks at three screen sizes that the first button added to the overlay lies where expected and
 * scales with the height: 60 high at 1080, 25 at 450. Each pass builds a fresh stage and probes by
 * simulated clicks, first folded, then unfolded.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/ui/tests/UiStage.h"
#include "game/devtools/XPerformance.h"

namespace halcyon::test {

TEST(Overlay, ItsButtonsGrowWithTheScreen) {
    static int presses = 0;  // the button lasts for the run
    XPerformance::AddGmButton("First", [] { ++presses; });
    const struct {
        int width, height;
        Rect first;  // from the upper left; there is no line for the entities
    } screens[] = {{1920, 1080, {150, 860, 150, 60}},
                   {3840, 2160, {300, 1810, 300, 120}},
                   {800, 450, {62.5f, 317.5f, 62.5f, 25}}};

    for (const auto& [width, height, first] : screens) {
        const UiStage stage(width, height);
        SceneObject::New("Overlay")->AddComponent<XPerformance>();
        // Input counts y from the bottom, so y is flipped: 861 on a screen 1080 high is pressed at
        // 219.
        const auto hits = [top = float(height)](float x, float y) {
            presses = 0;
            FrameLoop::RunFrame(0.02);
            Input::Press(0, {x, top - y});
            Input::Release(0, {x, top - y});
            for (int i = 0; i < 2; ++i)
                FrameLoop::RunFrame(0.02);
            return presses > 0;
        };
        const float left = first.x + 1, right = first.Right() - 1;
        const float upper = first.y + 1, lower = first.y + first.height - 1;
        EXPECT_FALSE(hits(left, upper)) << "it is folded in";
        // This click unfolds the overlay; its result is not needed, but the checks below rely on
        // it.
        hits(1, upper);
        EXPECT_TRUE(hits(left, upper) && hits(right, lower)) << height;
        EXPECT_FALSE(hits(left, upper - 2) || hits(right, lower + 2)) << height;
    }
}

}  // namespace halcyon::test
