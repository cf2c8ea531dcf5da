/*
 * Feeds events into Input, runs frames of 0.1 s and checks what the getters then show. Next writes
 * the touches of the new frame as text, so one comparison covers their order, phases and
 * positions.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/input/Input.h"

namespace halcyon {
namespace {

class InputTest : public testing::Test {
protected:
    // Input keeps its state for the whole process, so it is cleared before and after each test.
    void SetUp() override { Input::Clear(); }
    void TearDown() override { Input::Clear(); }

    /// "0:Began(1,2)" for each touch of the next frame.
    static std::string Next() {
        FrameLoop::RunFrame(0.1);
        // Indexed by TouchPhase, so the order has to match that enum.
        constexpr const char* phases[] = {"Began", "Moved", "Still", "Ended", "Cancelled"};
        std::string all;
        for (const Touch& touch : Input::GetTouches())
            all += std::to_string(touch.id) + ":" + phases[int(touch.phase)] + "(" +
                   std::to_string(int(touch.position.x)) + "," + std::to_string(int(touch.position.y)) + ") ";
        return all;
    }
};

TEST_F(InputTest, AFingerHasOnePhaseAFrame) {
    Input::Press(0, {1, 2});
    Input::Press(1, {5, 5});
    EXPECT_EQ(Next(), "0:Began(1,2) 1:Began(5,5) ");
    EXPECT_TRUE(Input::DidPointerGoDown());
    // Both moves land in one frame and show as a single Moved phase with the last position.
    Input::Move(0, {3, 4});
    Input::Move(0, {4, 4});
    EXPECT_EQ(Next(), "0:Moved(4,4) 1:Still(5,5) ");
    EXPECT_FALSE(Input::DidPointerGoDown());
    Input::Handle({.kind = WindowEventKind::FingerLost, .finger = 1});
    Input::Release(0, {6, 6});
    EXPECT_EQ(Next(), "0:Ended(6,6) 1:Cancelled(5,5) ");
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, TapsThatComeWithinOneFrameAreSeenOneByOne) {
    for (int i = 1; i <= 2; ++i) {
        Input::Press(0, {float(i), 0});
        Input::Release(0, {float(i), 0});
    }
    // Four events of one finger are queued, and each frame can show just one of them, since Began
    // and Ended each use up the finger's frame.
    EXPECT_EQ(Next(), "0:Began(1,0) ");
    EXPECT_EQ(Next(), "0:Ended(1,0) ");
    EXPECT_EQ(Next(), "0:Began(2,0) ");
    EXPECT_EQ(Next(), "0:Ended(2,0) ");
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, APauseTakesTheTapsThatHaveNotShownYet) {
    Input::Press(0, {1, 0});
    Next();
    Input::Release(0, {1, 0});
    Input::Press(0, {2, 0});
    // By now the release has made the touch Ended and the second press is postponed. The pause
    // drops that press and turns the touch into Cancelled.
    Input::Handle({.kind = WindowEventKind::Pause, .isOn = true});
    EXPECT_EQ(Next(), "0:Cancelled(1,0) ");
    EXPECT_EQ(Next(), "");
    Input::Press(0, {3, 0});
    EXPECT_EQ(Next(), "0:Began(3,0) ");
}

TEST_F(InputTest, TheMouseMovesWithoutTouching) {
    Input::Move(0, {7, 8});
    EXPECT_EQ(Next(), "");
    EXPECT_EQ(Input::GetPointerPosition(), Vector2(7, 8));
}

TEST_F(InputTest, KeysAreHeldAndShortPressesAreNotLost) {
    Input::Key("A", true);
    Input::Key("Return", true);
    Input::Key("Return", false);
    Next();
    EXPECT_TRUE(Input::DidKeyGoDown("A") && Input::IsKeyHeld("A"));
    EXPECT_TRUE(Input::DidKeyGoDown("Return") && Input::IsKeyHeld("Return"));
    // A second KeyDown with no KeyUp between them is a repeat.
    Input::Handle({.kind = WindowEventKind::KeyDown, .text = "A"});
    Next();
    EXPECT_TRUE(!Input::DidKeyGoDown("A") && Input::IsKeyHeld("A"));
    EXPECT_FALSE(Input::IsKeyHeld("Return"));
    Input::Handle({.kind = WindowEventKind::Focus, .isOn = false});
    Next();
    EXPECT_FALSE(Input::IsKeyHeld("A"));
}

TEST_F(InputTest, AxesFollowTheKeys) {
    Input::Key("Left", true);
    Next();
    EXPECT_EQ(Input::GetRawAxis("Horizontal"), -1);
    EXPECT_NEAR(Input::GetAxis("Horizontal"), -0.3f, 1e-4f);
    // At 0.3 a frame the axis goes -0.3, -0.6, -0.9, -1 and then stays, so five more frames are
    // enough for an exact -1.
    for (int i = 0; i < 5; ++i)
        Next();
    EXPECT_EQ(Input::GetAxis("Horizontal"), -1);
    // Left is still down, so the two cancel out.
    Input::Key("Right", true);
    Next();
    EXPECT_EQ(Input::GetRawAxis("Horizontal"), 0);
    EXPECT_EQ(Input::GetRawAxis("NoSuchAxis"), 0);
}

}  // namespace
}  // namespace halcyon
