/*
 * Runs a box with a lid through whole frames of 0.1 s and checks the lid's height, the turn of the
 * box and the letters that clip events leave behind. The fixture builds the box anew for each test
 * from files given as text, and the tests switch on the player they need. Two of them start a clip
 * in the middle of another's step, to hold ClipPlayer to its rules for that.
 */
#include <functional>

#include "engine/animation/Animator.h"
#include "engine/animation/ClipAnimation.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/controls/Slider.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TweenAnimation.h"

namespace halcyon {
namespace {

// Writes down the clip events raised on its object, then passes each to a function that a test may
// set to interfere.
class EventNote : public Component, public IClipEventHandler {
    HALCYON_CLASS(EventNote, Component)
public:
    void OnClipEvent(const std::string& name) override {
        events += name;
        heard(name);
    }
    std::string events;
    // Does nothing by default, since calling an empty std::function throws.
    std::function<void(const std::string& name)> heard = [](const std::string&) {};
};
HALCYON_DESCRIBE(EventNote) {
    type.Implements<IClipEventHandler>();
}

class AnimationTest : public ContentTest {
protected:
    void SetUp() override {
        // Both clip players start disabled, so they do not move the same lid at once. Rise lifts
        // the lid evenly by 10 in 1 s, so its height shows the clip's time: 3 at 0.3 s.
        OpenTestFiles({
            {"Rise.asset", R"({"class": "AnimationClip", "length": 1,
                "tracks": [{"path": "Lid", "property": "LocalPosition", "curves": [
                    {}, {"keys": [[0, 0, 10, 10], [1, 10, 10, 10]]}]}],
                "events": [{"time": 0, "name": "a"}, {"time": 0.5, "name": "b"}, {"time": 1, "name": "c"}]})"},
            {"Turn.asset", R"({"class": "AnimationClip", "length": 0.4, "loop": true,
                "tracks": [{"property": "LocalRotation", "curves": [{}, {}, {"keys": [[0, 0, 100, 100], [0.4, 40, 100, 100]]}]}],
                "events": [{"time": 0.2, "name": "t"}]})"},
            {"Fill.asset", R"({"class": "AnimationClip", "length": 1,
                "tracks": [{"property": "SliderValue", "curves": [{"keys": [[0, 0, 1, 1], [1, 1, 1, 1]]}]},
                           {"path": "Lid", "property": "LocalPosition", "curves": [{}, {"keys": [[0, 70, 0, 0]]}]}],
                "events": [{"time": 0, "name": "f"}]})"},
            {"Box.asset", R"({"class": "AnimatorController",
                "layers": [{"states": [{"name": "Closed", "clip": "Turn.asset"},
                                       {"name": "Open", "clip": "Rise.asset", "speedParameter": "Speed"}],
                            "transitions": [{"from": "Closed", "to": "Open", "parameter": "IsOpen"},
                                            {"from": "Open", "to": "Closed", "parameter": "IsOpen", "value": false}]}],
                "parameters": [{"name": "Speed", "value": 1}, {"name": "IsOpen"}]})"},
            {"Box.prefab", R"({"name": "Box", "children": [{"name": "Lid"}], "components": [
                {"class": "EventNote"},
                {"class": "ClipAnimation", "enabled": false, "defaultClip": "Rise.asset", "clips": ["Turn.asset", "Fill.asset"]},
                {"class": "Animator", "enabled": false, "controller": "Box.asset"},
                {"class": "TweenAnimation", "target": "Lid", "property": "LocalPosition", "end": [0, 5, 0, 0],
                 "duration": 0.5, "ease": 1}]})"},
        });
        box = Assets::Load<ObjectTemplate>("Box.prefab")->Instantiate();
    }
    void TearDown() override {
        box = nullptr;
        ContentTest::TearDown();
    }
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            FrameLoop::RunFrame(0.1);
    }
    float LidHeight() const { return box->GetTransform()->GetChild(0)->GetLocalPosition().y; }
    // Empties the note as well, so a check sees what has come since the one before.
    std::string TakeEvents() const { return std::exchange(box->GetComponent<EventNote>()->events, {}); }

    Ref<SceneObject> box;
};

TEST_F(AnimationTest, ClipsMoveWhatTheirPathsNameAndRaiseEvents) {
    Ref<ClipAnimation> animation = box->GetComponent<ClipAnimation>();
    animation->SetEnabled(true);
    EXPECT_EQ(animation->GetLength("Rise"), 1);
    EXPECT_EQ(animation->GetLength("None"), 0);
    EXPECT_TRUE(animation->Play());
    // Frames with a step of 0 neither end the clip nor raise a; that still comes with the first
    // real step.
    Clock::SetTimeScale(0);
    Run(3);
    EXPECT_TRUE(animation->IsPlaying());
    Clock::SetTimeScale(1);
    Run(3);
    EXPECT_NEAR(LidHeight(), 3, 1e-3f);
    EXPECT_EQ(TakeEvents(), "a");
    // This makes 1.2 s in all, past the end: the lid stands at 10, and c at exactly 1 is still
    // raised.
    Run(9);
    EXPECT_EQ(LidHeight(), 10);
    EXPECT_EQ(TakeEvents(), "bc");
    EXPECT_FALSE(animation->IsPlaying());

    EXPECT_FALSE(animation->Play("None"));
    EXPECT_TRUE(animation->Play("Turn"));
    // 0.9 s in a loop of 0.4 s is 0.1 s into the third turn, so 10 of 40 degrees; t was due at 0.2
    // and 0.6.
    Run(9);
    EXPECT_NEAR(box->GetTransform()->GetLocalEulerAngles().z, 10, 0.01f);
    EXPECT_EQ(TakeEvents(), "tt");
    animation->Stop();
}

TEST_F(AnimationTest, AnAnimatorPlaysStatesForwardBackwardAndBySwitches) {
    Ref<Animator> animator = box->GetComponent<Animator>();
    animator->SetEnabled(true);
    EXPECT_EQ(animator->GetStateName(), "Closed");
    EXPECT_EQ(animator->GetClips().size(), 2u);
    animator->SetBool("IsOpen", true);
    // All four steps count for Open, so the switch has to take effect before the first of them
    // moves a clip.
    Run(4);
    EXPECT_EQ(animator->GetStateName(), "Open");
    EXPECT_EQ(animator->GetClip()->GetName(), "Rise");
    EXPECT_NEAR(LidHeight(), 4, 1e-3f);

    EXPECT_TRUE(animator->HasParameter("Speed"));
    EXPECT_FALSE(animator->HasParameter("speed"));
    animator->SetFloat("Speed", -1);
    EXPECT_TRUE(animator->Play("Rise", 0, 1));  // by the name of its clip
    EXPECT_EQ(LidHeight(), 10);
    Run(3);
    EXPECT_NEAR(LidHeight(), 7, 1e-3f);
    animator->SetSpeed(0);
    Run(3);
    EXPECT_NEAR(LidHeight(), 7, 1e-3f);
    // Transitions are followed even at speed 0.
    animator->SetBool("IsOpen", false);
    Run(1);
    EXPECT_EQ(animator->GetStateName(), "Closed");
    EXPECT_FALSE(animator->Play("None"));
    EXPECT_FALSE(animator->Play("Open", 3));
    animator->Stop();
    EXPECT_EQ(animator->GetStateName(), "");
}

TEST_F(AnimationTest, AClipThatItsOwnEventStartsAnewPlaysFromTheStart) {
    Ref<EventNote> note = box->GetComponent<EventNote>();
    Ref<ClipAnimation> animation = box->GetComponent<ClipAnimation>();
    animation->SetEnabled(true);
    animation->Play();
    note->heard = [&](const std::string& name) {
        if (name == "c") animation->Play();
    };
    // The clip ends after about 1 s and begins again, which leaves some 0.4 s for the second pass:
    // past a at 0, short of b at 0.5.
    Run(14);
    EXPECT_TRUE(animation->IsPlaying());
    EXPECT_LT(LidHeight(), 5);
    EXPECT_EQ(TakeEvents(), "abca");
    animation->Stop();

    Ref<Animator> animator = box->GetComponent<Animator>();
    animator->SetEnabled(true);
    // With the switch off, the transition from Open to Closed would take the state away again.
    animator->SetBool("IsOpen", true);
    animator->Play("Open");
    animator->SetSpeed(20);  // all events in one step
    note->heard = [&](const std::string& name) {
        if (name == "b") animator->Play("Open");
    };
    // The step covers 2 s of a clip of 1 s, so c would be due too. The restart at b drops it, and
    // the new a waits for the next step.
    Run(1);
    EXPECT_EQ(TakeEvents(), "ab");
}

TEST_F(AnimationTest, AClipThatTakesTheOthersPlaceAsThatOneShowsHasTheLastWord) {
    Ref<Slider> slider = box->AddComponent<Slider>();
    Ref<ClipAnimation> animation = box->GetComponent<ClipAnimation>();
    animation->SetEnabled(true);
    animation->Play("Fill");
    EXPECT_EQ(LidHeight(), 70);
    slider->ValueChanged.Add([&](float) { animation->Play("Rise"); });
    // Fill moves the slider first, whose handler plays Rise. Fill's second track would put the lid
    // back at 70 and must not run any more; f is dropped, and Rise's own a waits for its first
    // step.
    Run(1);
    EXPECT_EQ(LidHeight(), 0);
    EXPECT_EQ(TakeEvents(), "");
    Run(3);
    EXPECT_NEAR(LidHeight(), 3, 1e-3f);
    EXPECT_EQ(TakeEvents(), "a");
}

TEST_F(AnimationTest, ATemplatesTweenPlaysThereAndBack) {
    Ref<TweenAnimation> animation = box->GetComponent<TweenAnimation>();
    std::string notices;
    animation->GetTween()->OnComplete([&] { notices += 'c'; })->OnRewind([&] { notices += 'r'; });
    // The tween does not start by itself.
    Run(3);
    EXPECT_EQ(LidHeight(), 0);
    animation->PlayForward();
    Run(4);
    EXPECT_NEAR(LidHeight(), 4, 1e-3f);
    animation->PlayBackward();
    Run(2);
    EXPECT_NEAR(LidHeight(), 2, 1e-3f);
    EXPECT_EQ(notices, "");
    // The rewind notice comes on arrival at the start, not on turning back.
    Run(3);
    EXPECT_EQ(LidHeight(), 0);
    EXPECT_EQ(notices, "r");
    animation->PlayForward();
    Run(6);
    EXPECT_EQ(LidHeight(), 5);
    // Rewind puts the value back without a second r; the c is from the end just reached.
    animation->Rewind();
    EXPECT_EQ(LidHeight(), 0);
    EXPECT_EQ(notices, "rc");
}

}  // namespace
}  // namespace halcyon
