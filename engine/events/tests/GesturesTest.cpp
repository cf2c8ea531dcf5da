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
        Ref<Gestures> gestures = Gestures::Get();
        gestures->minimumPinchLength = 20;
        gestures->TwoFingersStarted.Add([this](Gesture) { notices += "start "; });
        gestures->PinchedIn.Add([this](Gesture gesture) { Note("in", gesture); });
        gestures->PinchedOut.Add([this](Gesture gesture) { Note("out", gesture); });
        gestures->PinchEnded.Add([this](Gesture) { notices += "end "; });
    }
    ~GesturesTest() override { Input::Clear(); }

    void Note(const char* name, const Gesture& gesture) {
        notices += name + std::to_string(int(std::round(gesture.pinchDelta))) + " ";
    }
    std::string Next() {
        FrameLoop::RunFrame(0.02);
        return std::exchange(notices, {});
    }
    std::string Spread(float left, float right) {
        Input::Move(0, {left, 50});
        Input::Move(1, {right, 50});
        return Next();
    }
    void PressBoth() {
        Input::Press(0, {100, 50});
        Input::Press(1, {200, 50});
    }

    UiStage stage{400, 100};
    std::string notices;
};

TEST_F(GesturesTest, TwoFingersPinch) {
    Input::Press(0, {100, 50});
    EXPECT_EQ(Next(), "");
    Input::Press(1, {200, 50});
    EXPECT_EQ(Next(), "start ");
    EXPECT_EQ(Spread(95, 205), "");  // not yet a pinch
    EXPECT_EQ(Spread(90, 215), "out25 ");
    EXPECT_EQ(Spread(91, 214), "in2 ");
    EXPECT_EQ(Next(), "");
    Input::Release(1, {214, 50});
    EXPECT_EQ(Next(), "end ");
}

TEST_F(GesturesTest, SwitchesHold) {
    Gestures::Get()->usesTwoFingers = false;
    PressBoth();
    EXPECT_EQ(Next() + Spread(50, 300), "");
    Gestures::Get()->usesTwoFingers = true;
    EXPECT_EQ(Next(), "start ");
    Gestures::Get()->recognizesPinch = false;
    EXPECT_EQ(Spread(100, 200), "");
    Gestures::Get()->recognizesPinch = true;
    EXPECT_EQ(Spread(0, 300), "out50 ");
    Gestures::Get()->usesTwoFingers = false;
    EXPECT_EQ(Next(), "end ");
}

TEST_F(GesturesTest, FingersOnTheUiMakeNoneUnlessAskedTo) {
    stage.Add({0, 0, 400, 100}, Color{1, 1, 1, 1});
    PressBoth();
    EXPECT_EQ(Next() + Spread(0, 300), "");
    EXPECT_TRUE(Gestures::IsFingerOverUi(1));
    Gestures::Get()->detectsUi = false;
    EXPECT_EQ(Spread(50, 250), "in100 ");
}

}  // namespace
}  // namespace halcyon
