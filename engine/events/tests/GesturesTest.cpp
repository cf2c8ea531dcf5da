/*
 * Puts fingers and the mouse wheel through Input and compares what Gestures tells, which listeners
 * write as words into a string of the fixture. Next runs a frame and takes that string, so an
 * expectation shows what the steps before it have caused. All touches lie at height 50, so
 * distances are plain differences of x.
 */
#include <cmath>
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/events/EventSystem.h"
#include "engine/events/Gestures.h"
#include "engine/input/Input.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

class GesturesTest : public testing::Test {
protected:
    GesturesTest() {
        Input::Clear();
        Gestures::Get()->Pinched.Add([this](Gesture pinch) {
            notices +=
                (pinch.isOverUi ? "ui" : "pinch") + std::to_string(int(std::round(pinch.pinchDelta))) + " ";
        });
    }
    ~GesturesTest() override { Input::Clear(); }

    std::string Next() {
        FrameLoop::RunFrame(0.02);
        return std::exchange(notices, {});
    }
    // Both moves fall into one frame and so make a single step of the pinch.
    std::string Spread(float left, float right) {
        Input::Move(0, {left, 50});
        Input::Move(1, {right, 50});
        return Next();
    }
    // Sets the fingers 100 pixels apart and leaves the frame to the caller.
    void PressBoth() {
        Input::Press(0, {100, 50});
        Input::Press(1, {200, 50});
    }

    UiStage stage{400, 100};
    std::string notices;
};

TEST_F(GesturesTest, TwoFingersPinch) {
    PressBoth();
    // From 100 to 190 pixels is a change of 90, which is not enough. At 210 the pinch begins, and
    // its first step holds the whole 110 since the start.
    EXPECT_EQ(Next() + Spread(60, 250), "");  // not yet a pinch
    EXPECT_FALSE(Gestures::Get()->IsPinching());
    EXPECT_EQ(Spread(50, 260), "pinch110 ");
    EXPECT_EQ(Spread(51, 259), "pinch-2 ");
    EXPECT_EQ(Next(), "");
    EXPECT_TRUE(Gestures::Get()->IsPinching());
    Input::Release(1, {259, 50});
    EXPECT_EQ(Next(), "");
    EXPECT_FALSE(Gestures::Get()->IsPinching());
}

TEST_F(GesturesTest, OneFingerTapsOrSwipes) {
    Gestures& gestures = *Gestures::Get();
    for (const auto& [notice, name] : {std::pair{&gestures.TouchStarted, "down "},
                                       {&gestures.TouchEnded, "up "},
                                       {&gestures.Tapped, "tap "}})
        notice->Add([this, text = name](Gesture) { notices += text; });
    gestures.Swiped.Add([this](Gesture gesture) { notices += std::to_string(int(gesture.delta.x)) + " "; });
    stage.Add({300, 0, 100, 100}, Color{1, 1, 1, 1});

    struct Step {
        void (*action)(int, Vector2);
        int finger;
        float x;
    };
    const auto down = &Input::Press, move = &Input::Move, up = &Input::Release;
    const struct {
        std::vector<Step> steps;
        const char* told;
    } cases[] = {
        {{{down, 0, 50}, {move, 0, 55}, {up, 0, 55}}, "down tap up "},
        {{{down, 0, 50}, {move, 0, 70}, {move, 0, 68}, {up, 0, 50}}, "down 20 -2 -18 up "},
        {{{down, 0, 350}, {up, 0, 350}}, ""},
        {{{down, 0, 350}, {down, 1, 50}, {up, 1, 50}, {move, 0, 50}, {up, 0, 50}}, "down tap up "},
        {{{down, 0, 50}, {down, 1, 250}, {move, 1, 140}, {move, 1, 130}, {up, 0, 50}, {up, 1, 130}},
         "down down pinch-110 pinch-10 up up "},
    };
    // In the fourth case finger 0 came down on the UI: it stays mute even after leaving it and
    // does not keep finger 1 from tapping. In the fifth the distance goes from 200 to 90 to 80,
    // and neither finger swipes or taps.
    for (const auto& [steps, told] : cases) {
        std::string story;
        for (const Step& step : steps) {
            step.action(step.finger, {step.x, 50});
            story += Next();
        }
        EXPECT_EQ(story, told);
    }
}

TEST_F(GesturesTest, TheSecondTapOnAControlThatHasGoneReachesNothingBelow) {
    Gestures::Get()->Tapped.Add([this](Gesture) { notices += "tap "; });
    const auto tap = [&](float x) {
        Input::Press(0, {x, 50});
        std::string told = Next();
        Input::Release(0, {x, 50});
        return told += Next();
    };
    Graphic& button = stage.Add({0, 0, 100, 100}, Color{1, 1, 1, 1});
    EXPECT_EQ(tap(50), "");
    button.GetObject()->SetActive(false);
    // Five pixels from the tap on the button and within a tenth of a second, these are taken as
    // meant for it. A tap at 200 is too far off for that, and after another 0.3 seconds the old
    // spot is free again.
    EXPECT_EQ(tap(55) + tap(45), "");
    EXPECT_EQ(tap(200), "tap ");
    FrameLoop::RunFrame(0.3);
    EXPECT_EQ(tap(50), "tap ");
}

TEST_F(GesturesTest, TheWheelPinchesWhereNothingScrolls) {
    SceneObject::New("Events")->AddComponent<EventSystem>();
    const auto turn = [&](float notches) {
        Input::Move(0, {50, 50});
        Input::TurnWheel({0, notches});
        return Next();
    };
    // A notch is worth 25 pixels. The pointer is only moved, not pressed.
    EXPECT_EQ(turn(1) + turn(-2), "pinch25 pinch-50 ");
    EXPECT_EQ(Next(), "");
    stage.Add({0, 0, 400, 100}, Color{1, 1, 1, 1});
    // Over a graphic the pinch is still told, only marked: the listener decides.
    EXPECT_EQ(turn(1), "ui25 ");
}

TEST_F(GesturesTest, SwitchesHold) {
    Gestures& gestures = *Gestures::Get();
    gestures.usesTwoFingers = false;
    PressBoth();
    EXPECT_EQ(Next() + Spread(50, 300), "");
    gestures.usesTwoFingers = true;
    // Switching it on starts the pair at 250 pixels, so 100 - 250 = -150. Counted from the press,
    // at 100, nothing would have changed.
    EXPECT_EQ(Next() + Spread(100, 200), "pinch-150 ");
    Input::Release(0, {100, 50});
    Input::Release(1, {200, 50});
    Next();

    gestures.Tapped.Add([this](Gesture) { notices += "tap "; });
    stage.Add({0, 0, 400, 100}, Color{1, 1, 1, 1});
    // The second tap comes 0.04 seconds after one on the UI at the same place; with the switch
    // off, that does not silence it either.
    for (const bool detectsUi : {true, false}) {
        gestures.detectsUi = detectsUi;
        Input::Press(0, {100, 50});
        Input::Release(0, {100, 50});
        EXPECT_EQ(Next() + Next(), detectsUi ? "" : "tap ");
    }
}

}  // namespace
}  // namespace halcyon
