/*
 * Runs whole frames on a small stage with one panel, feeds in drags and reads back pixels. This
 * checks that buttons keep their touches from the game, that an action may destroy their panel,
 * and that everything is drawn where it belongs.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/gui/DebugDraw.h"
#include "engine/gui/GuiPanel.h"
#include "engine/input/Input.h"
#include "engine/render/tests/GlTest.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

class GuiTest : public GlTest {
protected:
    GuiTest() {
        stage.camera->SetBackground({0, 0, 0, 1});
        panel->place = {0, 0, 40, 20};  // the buttons are the pixel rows 24 to 44 and 4 to 24
        panel->buttons = {"A", "B"};
        panel->Clicked.Add([this](std::string button) { clicks += button; });
    }
    void Frame() { FrameLoop::RunFrame(0.02, m_Renderer.get()); }
    /// Answers whether the game saw the finger.
    bool Drag(Vector2 from, Vector2 to) {
        // The buttons must have been drawn once before a press can meet them. Press and release
        // come together, so the next frame shows Began and the one after it Ended.
        Frame();
        Input::Press(0, from), Input::Release(0, to);
        Frame();
        const bool isSeen = !Input::GetTouches().empty() || Input::DidPointerGoDown();
        Frame();
        return isSeen || !Input::GetTouches().empty();
    }

    UiStage stage{kSide, kSide};
    Ref<GuiPanel> panel = SceneObject::New("Panel")->AddComponent<GuiPanel>();
    std::string clicks;
};

TEST_F(GuiTest, ButtonsTakeTheirPressesFromTheGame) {
    const struct {
        Vector2 from, to;
        const char* clicked;
        bool isSeen;
    } cases[] = {{{10, 30}, {12, 32}, "A", false},
                 {{10, 10}, {10, 10}, "B", false},
                 {{10, 30}, {10, 10}, "", false},
                 {{50, 30}, {10, 30}, "", true},
                 {{10, 50}, {10, 50}, "", true}};
    // Down on A and up on B clicks neither, yet stays hidden from the game. A finger that comes
    // down beside the buttons or on the label belongs to the game, even if it ends on A.
    for (const auto& [from, to, clicked, isSeen] : cases) {
        EXPECT_EQ(Drag(from, to), isSeen);
        EXPECT_EQ(std::exchange(clicks, ""), clicked);
    }
}

TEST_F(GuiTest, AnActionMayCloseTheOverlay) {
    // The picture pass after the click records no buttons, so the second tap reaches the game and
    // adds no click.
    panel->Clicked.Add([this](std::string) { panel->DestroyNow(); });
    EXPECT_FALSE(Drag({10, 30}, {10, 30}));
    EXPECT_TRUE(Drag({10, 30}, {10, 30}));
    EXPECT_EQ(clicks, "A");
}

TEST_F(GuiTest, DrawsLabelsButtonsAndLinesForOneFrame) {
    const auto lit = [&](int left, int bottom, int right, int top) {
        const Picture picture = Shot();
        int count = 0;
        for (int y = bottom; y < top; ++y)
            for (int x = left; x < right; ++x)
                count += picture.At(x, y).g > 20;
        return count;
    };
    panel->label = "Hi";
    // Spans x 47 to 57 and y 22 to 42, so its outline has about 2 * (10 + 20) = 60 pixels.
    DebugDraw::WireBox({52, 32, 5}, {10, 20, 0});
    Frame();
    EXPECT_GT(lit(0, 44, 40, 64), 20);
    EXPECT_EQ(lit(2, 26, 38, 42), 36 * 16);
    EXPECT_GE(lit(44, 0, 64, 64), 60);
    EXPECT_EQ(lit(49, 24, 55, 40), 0) << "a wire box is hollow";
    panel->SetEnabled(false);
    Frame();
    EXPECT_EQ(lit(0, 0, 64, 64), 0);
}

}  // namespace
}  // namespace halcyon
