/*
 * Checks that the scaler widens or heightens the canvas instead of cutting the 1920 x 1080
 * reference.
 */
#include "engine/ui/tests/UiStage.h"
#include "ui/adapt/DCanvasScaler.h"

namespace halcyon::test {

TEST(DCanvasScaler, ShowsAllOfTheReferenceOnEveryScreen) {
    struct Case {
        int width, height;
        Vector2 canvas;
    };
    // For 1280 x 960 the width decides: 1280 / 1920 is 2/3, and 960 / (2/3) gives 1440.
    for (Case c : {Case{1920, 1080, {1920, 1080}}, {2400, 1080, {2400, 1080}}, {1280, 960, {1920, 1440}}}) {
        SCOPED_TRACE(c.width);
        UiStage stage(c.width, c.height);
        const Ref<DCanvasScaler> scaler = stage.canvas->GetObject()->AddComponent<DCanvasScaler>();
        EXPECT_TRUE(Near(stage.canvas->GetSize(), c.canvas));
        EXPECT_TRUE(Near(scaler->GetActiveSize(), c.canvas));
    }
}

}  // namespace halcyon::test
