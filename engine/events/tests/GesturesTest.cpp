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

TEST_F(GesturesTest, OneFingerTapsOrSwipes) {
    Gestures& gestures = *Gestures::Get();
    gestures.TwoFingersStarted.Clear(), gestures.PinchedIn.Clear(), gestures.PinchEnded.Clear();
    for (const auto& [notice, name] : {std::pair{&gestures.TouchStarted, "down "},
                                       {&gestures.TouchEnded, "up "},
                                       {&gestures.Tapped, "tap "},
                                       {&gestures.SwipeStarted, "( "},
                                       {&gestures.SwipeEnded, ") "}})
        notice->Add([this, text = name](Gesture) { notices += text; });
    gestures.Swiped.Add([this](Gesture gesture) { notices += std::to_string(int(gesture.delta.x)) + " "; });
    gestures.Pinched.Add([this](Gesture gesture) { Note("pinch", gesture); });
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
        {{{down, 0, 50}, {move, 0, 70}, {move, 0, 68}, {up, 0, 50}}, "down ( 20 -2 -18 ) up "},
        {{{down, 0, 350}, {up, 0, 350}}, ""},
        {{{down, 0, 350}, {down, 1, 50}, {up, 1, 50}, {move, 0, 50}, {up, 0, 50}}, "down tap up "},
        {{{down, 0, 50}, {down, 1, 200}, {move, 1, 170}, {move, 1, 160}, {up, 0, 50}, {up, 1, 160}},
         "down down pinch-30 pinch-10 up up "},
    };
    for (const auto& [steps, told] : cases) {
        std::string story;
        for (const Step& step : steps) {
            step.action(step.finger, {step.x, 50});
            story += Next();
        }
        EXPECT_EQ(story, told);
    }
}

TEST_F(GesturesTest, TheWheelPinchesWhereNothingScrolls) {
    SceneObject::New("Events")->AddComponent<EventSystem>();
    const auto turn = [&](float notches) {
        Input::Move(0, {50, 50});
        Input::TurnWheel({0, notches});
        return Next();
    };
    EXPECT_EQ(turn(1) + turn(-2), "start out25 end start in50 end ");
    EXPECT_EQ(Next(), "");
    stage.Add({0, 0, 400, 100}, Color{1, 1, 1, 1});
    EXPECT_EQ(turn(1), "");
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
