/*
 * Checks the easing curves directly, and tweens and sequences by running frames of 0.1 s and
 * looking at the object after a known number of them. Notices append letters to `calls`, so one
 * comparison shows which came, how often and in what order. The fixture creates a fresh object per
 * test, then restores the time scale and clears the world, so that leftovers do not reach the next
 * test.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/controls/Slider.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace halcyon {
namespace {

class TweenTest : public testing::Test {
protected:
    void SetUp() override { object = SceneObject::New("moved")->GetTransform(); }
    void TearDown() override {
        Clock::SetTimeScale(1);
        World::Clear();
    }
    /// Frames of 0.1 s.
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            FrameLoop::RunFrame(0.1);
    }
    float X() const { return object->GetLocalPosition().x; }

    Ref<Transform> object;
    std::string calls;
    // The callback writes into the fixture, so it must not be called after the test is over.
    Callback<void()> Note(char name) {
        return [this, name] { calls += name; };
    }
};

TEST(Ease, BeginsAt0AndEndsAt1) {
    for (int ease = 0; ease <= int(Ease::FlashInOut); ++ease) {
        SCOPED_TRACE(ease);
        // Points just inside the ends show that a curve approaches 0 and 1 by itself instead of
        // jumping there. At 1 itself the value must be exact, since tweens have to land on their
        // end.
        EXPECT_NEAR(Evaluate(Ease(ease), 1e-9), 0, 2e-3);
        EXPECT_NEAR(Evaluate(Ease(ease), 1 - 1e-9), 1, 2e-3);
        EXPECT_EQ(Evaluate(Ease(ease), 1), 1);
        // Curves may swing beyond their ends, but stay within 1.5 on either side.
        for (double t = 0; t <= 1; t += 0.01)
            EXPECT_LT(std::abs(Evaluate(Ease(ease), t)), 1.5);
    }
}

TEST(Ease, NumbersNameTheCurves) {
    struct Case {
        int ease;
        double time, value;
    };
    // The numbers are stored in data, so they must keep their meaning. Curve 0 gives 1 - 0.5 * 0.5
    // = 0.75 at half time, and the unknown numbers 99 and -0x7fffffff fall back to the same value.
    for (Case c : {Case{0, 0.5, 0.75},
                   {1, 0.25, 0.25},
                   {2, 0.5, 0.2929},
                   {3, 0.5, 0.7071},
                   {5, 0.5, 0.25},
                   {6, 0.5, 0.75},
                   {7, 0.25, 0.125},
                   {8, 0.5, 0.125},
                   {12, 0.5, 0.9375},
                   {14, 0.5, 0.03125},
                   {17, 0.5, 0.03125},
                   {20, 0.6, 0.2},
                   {26, 0.5, -0.0877},
                   {30, 0.5, 0.7656},
                   {32, 0.5, 0.5},
                   {99, 0.5, 0.75},
                   {-0x7fffffff, 0.5, 0.75}})
        EXPECT_NEAR(Evaluate(Ease(c.ease), c.time), c.value, 1e-4) << c.ease << " at " << c.time;
}

TEST_F(TweenTest, MovesAfterItsDelayAndTellsWhenItHasStartedAndEnded) {
    Ptr<Tween> tween = Tweens::MoveLocally(object, {10, 0, 0}, 1)->SetEase(Ease::Linear)->SetDelay(0.5f);
    tween->OnStart(Note('s'))->OnComplete(Note('c'));
    // That is 0.4 s of the 0.5 s delay: it counts as playing, yet has no elapsed time and has sent
    // no notice.
    Run(4);
    EXPECT_TRUE(tween->IsPlaying());
    EXPECT_EQ(tween->GetElapsed(), 0);
    EXPECT_EQ(calls, "");
    object->SetLocalPosition({5, 0, 0});  // it starts from where the object is by then
    Run(6);
    EXPECT_EQ(calls, "s");
    // After 1.0 s the delay is over and half the turn is done: from 5 half way to 10 is 7.5. Had
    // it noted its start at creation, this would be 5.
    EXPECT_NEAR(X(), 7.5f, 1e-3f);
    EXPECT_GT(tween->GetElapsed(), 0);
    Run(6);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(calls, "sc");
    // Its end has killed it, so the handle reads as nothing. The calls below must still be
    // harmless and bring no second notice.
    EXPECT_FALSE(tween);
    EXPECT_TRUE(tween->IsComplete());
    tween->Complete();
    tween->Kill();
    EXPECT_EQ(calls, "sc");
}

TEST_F(TweenTest, LoopsAsTheirKindSays) {
    struct Case {
        LoopKind kind;
        float atOneAndAQuarter, end;
    };
    // Five frames are 0.5 s, or 1.25 turns of 0.4 s. A quarter of 10 is 2.5: Restart counts it
    // from 0, BackAndForth down from 10, Incremental up from 10.
    for (Case c : {Case{LoopKind::Restart, 2.5f, 10},
                   {LoopKind::BackAndForth, 7.5f, 0},
                   {LoopKind::Incremental, 12.5f, 20}}) {
        object->SetLocalPosition({});
        Tweens::MoveLocally(object, {10, 0, 0}, 0.4f)->SetEase(Ease::Linear)->SetLoops(2, c.kind);
        Run(5);
        EXPECT_NEAR(X(), c.atOneAndAQuarter, 1e-3f);
        Run(5);
        EXPECT_NEAR(X(), c.end, 1e-3f);
    }
}

TEST_F(TweenTest, TheLaterOfTwoWinsUntilItIsKilled) {
    Tweens::MoveLocally(object, {10, 0, 0}, 1)->SetEase(Ease::Linear);
    Ptr<Tween> later = Tweens::MoveLocally(object, {-10, 0, 0}, 1)->SetEase(Ease::Linear);
    Run(5);
    // Both write the position in each pass and the later write stands; the earlier one alone would
    // give 5 here.
    EXPECT_LT(X(), -4);
    later->Kill();
    Run(1);
    // The earlier one kept its own time while it was overruled, so at 0.6 s it puts the object at
    // 6, whatever the other left behind.
    EXPECT_NEAR(X(), 6, 1e-3f);
    Tweens::KillAll(object);
    Run(9);
    EXPECT_NEAR(X(), 6, 1e-3f);
}

TEST_F(TweenTest, CanBeControlled) {
    Ptr<Tween> tween = Tweens::MoveLocally(object, {10, 0, 0}, 1)->SetEase(Ease::Linear)->SetAutoKill(false);
    tween->OnComplete(Note('c'))->OnRewind(Note('r'));
    Run(3);
    tween->Pause();
    Run(5);
    // The five paused frames do not count, and playing on resumes from 3 without a jump.
    EXPECT_NEAR(X(), 3, 1e-3f);
    tween->Play();
    Run(1);
    EXPECT_NEAR(X(), 4, 1e-3f);
    tween->PlayBackward();
    Run(2);
    EXPECT_NEAR(X(), 2, 1e-3f);
    EXPECT_EQ(calls, "");
    // Just 0.2 s are left on the way back, so it stops at the start, and the rewind notice comes
    // once.
    Run(3);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(calls, "r");
    tween->Complete();
    EXPECT_EQ(X(), 10);
    EXPECT_TRUE(tween->IsComplete());
    tween->Restart();
    // Restart applies the start at once, before a frame has run. It sends no rewind notice: the
    // string below holds a single r.
    EXPECT_EQ(X(), 0);
    Run(10);
    EXPECT_EQ(calls, "rcc");
    // With auto kill off its end does not release it, so the test has to.
    tween->Kill();
}

TEST_F(TweenTest, UnscaledOnesRunWhileTheGameStands) {
    // The scaled clock stands, so 0.7 s of frames move nothing but the tween that follows the
    // unscaled one.
    Clock::SetTimeScale(0);
    Ref<Transform> other = SceneObject::New("other")->GetTransform();
    Tweens::MoveLocally(object, {10, 0, 0}, 0.5f);
    Tweens::MoveLocally(other, {10, 0, 0}, 0.5f)->SetUnscaled(true);
    Run(7);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(other->GetLocalPosition().x, 10);
}

TEST_F(TweenTest, ADestroyedTargetEndsItSilently) {
    Ptr<Tween> alone = Tweens::MoveLocally(object, {10, 0, 0}, 0.3f)->OnComplete(Note('c'));
    Ptr<Sequence> all = Tweens::NewSequence();
    all->Append(Tweens::Scale(object, {2, 2, 2}, 0.3f))->AppendCallback(Note('x'))->OnComplete(Note('C'));
    Run(2);
    // Happens 0.2 s into 0.3 s. The sequence must end as well once a part has lost its target,
    // without sending x or C on the way.
    object->GetObject()->DestroyNow();
    Run(9);
    EXPECT_EQ(calls, "");
    EXPECT_FALSE(alone);
    EXPECT_FALSE(all);
}

TEST_F(TweenTest, ASequenceRunsItsPartsInOrder) {
    Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->Append(Tweens::MoveLocally(object, {10, 0, 0}, 0.2f)->OnComplete(Note('1')))
        ->Join(Tweens::Scale(object, {2, 2, 2}, 0.2f))
        ->AppendCallback(Note('x'))
        ->AppendPause(0.2f)
        ->Append(Tweens::MoveLocally(object, {20, 0, 0}, 0.2f)->SetEase(Ease::Linear)->OnComplete(Note('2')))
        ->Insert(0.3f, Tweens::Float(0, 1, 0, [this](float) { calls += 'i'; }))
        ->OnComplete(Note('c'));
    Run(2);
    // The callback sits at 0.2 s, exactly where the first move ends, and follows that move's own
    // notice.
    EXPECT_EQ(calls, "1x");
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(object->GetLocalScale(), Vector3(2, 2, 2));
    Run(3);
    EXPECT_EQ(calls, "1xi");
    // At 0.5 s the second move, which began at 0.4 s from 10, is half way to 20. The inserted
    // tween of no length made its one call at 0.3 s, during the pause.
    EXPECT_NEAR(X(), 15, 1e-3f);
    Run(3);
    EXPECT_EQ(calls, "1xi2c");
    EXPECT_EQ(X(), 20);
    EXPECT_FALSE(sequence);

    // One long frame does the same.
    calls.clear();
    object->SetLocalPosition({});
    sequence = Tweens::NewSequence();
    sequence->Append(Tweens::MoveLocally(object, {1, 0, 0}, 0.05f)->SetLoops(3, LoopKind::Incremental))
        ->AppendCallback(Note('x'))
        ->Append(Tweens::MoveLocally(object, {5, 0, 0}, 0.05f))
        ->SetLoops(2)
        ->OnComplete(Note('c'));
    Run(1);
    sequence->Complete();
    // One turn lasts 3 * 0.05 + 0.05 = 0.2 s, so the frame covers half of it. Complete passes
    // through the rest, so the callbacks of both turns are still called, not skipped.
    EXPECT_EQ(calls, "xxc");
    EXPECT_EQ(X(), 5);
}

TEST_F(TweenTest, ASequenceSwingsBackAndForth) {
    Ptr<Sequence> sequence = Tweens::NewSequence();
    sequence->Append(Tweens::MoveLocally(object, {10, 0, 0}, 0.2f)->SetEase(Ease::Linear))
        ->Append(Tweens::MoveLocally(object, {10, 10, 0}, 0.2f)->SetEase(Ease::Linear))
        ->SetLoops(-1, LoopKind::BackAndForth);
    // A turn lasts 0.4 s, so the fifth frame is already on the way back, through the parts in
    // reverse order. The ninth goes forward again.
    const Vector3 places[] = {{5, 0}, {10, 0}, {10, 5}, {10, 10}, {10, 5}, {10, 0}, {5, 0}, {0, 0}, {5, 0}};
    for (Vector3 place : places) {
        Run(1);
        EXPECT_LT((object->GetLocalPosition() - place).Length(), 1e-3f) << place.x << " " << place.y;
    }
    sequence->Kill();
}

TEST_F(TweenTest, ACallRepeatsUntilItIsKilledEvenFromWithin) {
    Ptr<Sequence> flicker = Tweens::NewSequence();
    int count = 0;
    flicker->AppendPause(0.05f)->AppendCallback([&] {
        if (++count == 5) flicker->Kill();
    });
    flicker->SetLoops(-1)->SetUnscaled(true);
    Run(2);
    // Two frames hold four turns of 0.05 s, so one frame has to make several calls.
    EXPECT_EQ(count, 4);
    Run(3);
    // The fifth call kills the sequence in the middle of a frame; by time alone there would be ten
    // by now.
    EXPECT_EQ(count, 5);
}

TEST_F(TweenTest, OneThatThrowsIsKilledAndTheOthersGoOn) {
    LogRecorder log;
    const Ref<Slider> slider =
        SceneObject::New("slider", RectTransform::StaticType())->AddComponent<Slider>();
    // The tween sets the slider's value, so the error is thrown from within its step.
    slider->ValueChanged.Add([](float) { throw Error("on purpose"); });
    const Ptr<Tween> broken = Tweens::Slide(slider, 1, 1);
    Tweens::MoveLocally(object, {10, 0, 0}, 0.1f);
    Run(1);
    EXPECT_FALSE(broken);
    // The broken tween was created first and steps first, so arriving at 10 shows that the pass
    // went on after the error.
    EXPECT_EQ(X(), 10);
    EXPECT_NE(log.Take().find("on purpose"), std::string::npos);
}

TEST_F(TweenTest, EndlessOnesHaveAnEndInASequence) {
    const Ptr<Tween> shake = Tweens::Shake(object, INFINITY, {1, 1, 1}, 10, 90),
                     spin = Tweens::MoveLocally(object, {}, 1);
    const Ptr<Sequence> sequence = Tweens::NewSequence()->Append(shake)->Append(spin);
    // Set after the tween was appended, so the sequence must cope with a part that becomes endless
    // later.
    spin->SetLoops(-1);
    Run(1);
    // Completing jumps to the end, so an infinite duration and endless loops must count as finite
    // within a sequence, or this would not return.
    sequence->Complete();
    EXPECT_FALSE(sequence);
    EXPECT_EQ(X(), 0);
}

TEST_F(TweenTest, NoticesMayKillDestroyAndStart) {
    LogRecorder log;
    Ptr<Tween> first = Tweens::MoveLocally(object, {10, 0, 0}, 0.1f);
    Ptr<Tween> second = Tweens::MoveLocally(object, {10, 0, 0}, 5);
    // Runs in the middle of the runner's pass: it kills a tween whose step is still to come,
    // destroys the target and adds a new tween.
    first->OnComplete([&] {
        Tweens::KillAll(object);
        object->GetObject()->DestroyNow();
        Tweens::Float(0, 1, 0, [&](float) { calls += 'f'; })->OnComplete([] { throw Error("on purpose"); });
        calls += 'c';
    });
    Run(1);
    // The new tween has no duration, yet it must wait for the next pass, so f is not here yet.
    EXPECT_EQ(calls, "c");
    EXPECT_FALSE(second);
    Run(1);
    EXPECT_EQ(calls, "cf");
    EXPECT_NE(log.Take().find("on purpose"), std::string::npos);
}

TEST_F(TweenTest, OneThatIsCompletedFromWithinEndsOnce) {
    Ptr<Tween> tween;
    // Completion from within is tried with and without auto kill, and from the start notice as
    // well as from a step.
    for (const bool kills : {true, false})
        for (const bool atStart : {true, false}) {
            const auto complete = [&] { tween->Complete(); };
            tween = Tweens::Float(0, 1, 1, [&](float value) {
                calls += value == 1 ? '1' : '.';
                // At 0.3 this completes the tween, which calls the step again with 1, and that
                // calls Complete once more. The inner call must do nothing.
                if (!atStart && value > 0.25f) complete();
            });
            tween->SetEase(Ease::Linear)->SetAutoKill(kills)->OnComplete(Note('c'));
            if (atStart) tween->OnStart(complete);
            Run(12);
            // From the start notice the one step is the final 1. Otherwise 0.1, 0.2 and 0.3 give
            // three dots first. The exchange empties the string for the next case.
            EXPECT_EQ(std::exchange(calls, {}), atStart ? "1c" : "...1c") << kills;
            EXPECT_TRUE(tween->IsComplete());
            // The callbacks refer to locals of this loop body, so a tween that survives its end
            // must not outlive it.
            tween->Kill();
        }
}

TEST_F(TweenTest, CompletionTurnsOneThatPlaysBackward) {
    Ptr<Tween> tween = Tweens::MoveLocally(object, {10, 0, 0}, 1)->SetAutoKill(false);
    Run(5);
    tween->PlayBackward();
    Run(1);
    // Jumps to the end and also turns it forward; if it still played backward, the two frames
    // below would carry it away from 10.
    tween->Complete();
    Run(2);
    EXPECT_EQ(X(), 10);
    tween->Kill();
}

TEST_F(TweenTest, RotatesByTheShortestWayAndSpinsWithoutEnd) {
    object->SetLocalEulerAngles({0, 0, 350});
    Tweens::RotateLocally(object, {0, 0, 20}, 0.3f)->SetEase(Ease::Linear);
    Run(1);
    // The short way from 350 to 20 is 30 degrees across 0, so a third of it arrives at 0. The long
    // way would stand at 240. The difference is compared, as 0 may also read as 360.
    EXPECT_NEAR(AngleDifference(0, object->GetLocalEulerAngles().z), 0, 0.01f);
    Run(3);
    EXPECT_NEAR(object->GetLocalEulerAngles().z, 20, 0.01f);

    Ptr<Tween> spin = Tweens::Spin(object, {0, 0, 90}, 0.2f);
    Run(14);
    // 1.4 s are seven turns of 0.2 s, so 20 + 630 = 650 degrees, which is the same as 290.
    EXPECT_NEAR(object->GetLocalEulerAngles().z, WrapAngle(20 + 90 * 7), 0.1f);
    spin->Kill();

    object->SetEulerAngles({});
    Tweens::TurnToward(object, {5, 7, 0}, 0.1f);
    Run(2);
    // The point lies at a height of 7, but the object looks level along x.
    EXPECT_TRUE(Near(object->GetForward(), {1, 0, 0}));
}

TEST_F(TweenTest, FollowsAPathThroughItsPoints) {
    Tweens::MoveAlong(object, {{10, 0, 0}, {10, 10, 0}}, 1)->SetEase(Ease::Linear);
    float closest = 100, longest = 0;
    for (int i = 0; i < 10; ++i) {
        Vector3 before = object->GetPosition();
        Run(1);
        longest = std::max(longest, (object->GetPosition() - before).Length());
        closest = std::min(closest, (object->GetPosition() - Vector3(10, 0, 0)).Length());
    }
    EXPECT_EQ(object->GetPosition(), Vector3(10, 10, 0));
    // Frames need not fall on the middle point itself, so passing near it is enough.
    EXPECT_LT(closest, 1.5f);
    // The straight legs add up to 20, or 2 a frame; the curve is somewhat longer, and uneven speed
    // would show as one long step.
    EXPECT_LT(longest, 2.6f);  // an even speed
}

TEST_F(TweenTest, AShakeFadesOutAndComesBack) {
    object->SetLocalPosition({1, 2, 3});
    Tweens::Shake(object, 1, {4, 4, 0});
    float far = 0;
    for (int i = 0; i < 10; ++i) {
        Run(1);
        Vector3 offset = object->GetLocalPosition() - Vector3(1, 2, 3);
        far = std::max(far, offset.Length());
        // The strength bounds the length of the offset, not each axis by itself, which would allow
        // about 5.7.
        EXPECT_LE(offset.Length(), 4.001f);
        EXPECT_EQ(offset.z, 0);
    }
    // Makes sure that it moved at all, since the checks in the loop would also pass for an object
    // at rest.
    EXPECT_GT(far, 1);
    Run(2);
    EXPECT_EQ(object->GetLocalPosition(), Vector3(1, 2, 3));
}

TEST_F(TweenTest, FadesFillsSlidesAndTypes) {
    Ref<SceneObject> ui = SceneObject::New("ui", RectTransform::StaticType());
    Ref<CanvasGroup> group = ui->AddComponent<CanvasGroup>();
    Ref<Label> label = ui->AddComponent<Label>();
    Ref<Slider> slider = ui->AddComponent<Slider>();
    slider->SetMaximum(10);
    Tweens::Fade(group, 0, 0.2f)->SetEase(Ease::Linear);
    Tweens::Fade(label, 0.5f, 0.2f);
    Tweens::Slide(slider, 5, 0.2f)->SetEase(Ease::Linear);
    Tweens::TypeText(label, "<b>ab</b>é<d", 0.4f)->SetEase(Ease::Linear);
    Tweens::MoveAnchored(ui->GetTransform().As<RectTransform>(), {7, 8}, 0.2f);
    Run(1);
    EXPECT_NEAR(group->GetAlpha(), 0.5f, 1e-3f);
    EXPECT_NEAR(slider->GetValue(), 2.5f, 1e-3f);
    // The text has five letters, as the unclosed `<d` counts as text. A quarter of the time gives
    // 1.25, so one letter, with the tag before it.
    EXPECT_EQ(label->GetText(), "<b>a");
    Run(2);
    // Three quarters give 3.75, so three letters. The two bytes of é appear together.
    EXPECT_EQ(label->GetText(), "<b>ab</b>é");
    // Fading a graphic leaves its white colour alone and changes the alpha.
    EXPECT_EQ(label->GetColor(), Color(1, 1, 1, 0.5f));
    Run(3);
    EXPECT_EQ(label->GetText(), "<b>ab</b>é<d");
    EXPECT_EQ(ui->GetTransform().As<RectTransform>()->GetAnchoredPosition(), Vector2(7, 8));
}

TEST_F(TweenTest, AFreeValueEndsExactly) {
    float last = 0;
    Tweens::Float(0.1f, 0.7f, 0.3f, [&](float value) { last = value; });
    Run(5);
    // Adding the difference to 0.1f could miss 0.7f by a rounding error, so an exact comparison
    // shows that the end itself is passed on.
    EXPECT_EQ(last, 0.7f);
}

}  // namespace
}  // namespace halcyon
