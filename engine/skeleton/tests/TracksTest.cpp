/*
 * Plays animations on a test skeleton and checks either the pose after so many seconds or the
 * words that listeners gather in m_Heard. Poses can be read right after Advance, but notices are
 * expected only in the next FrameLoop::RunFrame, so Hear takes both steps in that order. Listen
 * attaches the listeners, and the tests compare whole strings, which pins the order and number of
 * the notices as well as their names.
 */
#include <functional>

#include "engine/core/tests/LogRecorder.h"
#include "engine/skeleton/tests/SkeletonStage.h"

namespace halcyon {
namespace {

class TracksTest : public SkeletonStage {
protected:
    // Clearing first keeps a second Listen in the same test from writing each event name twice.
    // The handler for "end " needs no clearing, as it is added to the entry that Play returns.
    Ptr<TrackEntry> Listen(bool loop) {
        Tracks().eventRaised.Clear();
        Tracks().eventRaised.Add(
            [this](const Ptr<TrackEntry>&, const std::string& name) { m_Heard += name + " "; });
        Ptr<TrackEntry> entry = Play(0, "walk", loop);
        entry->completed.Add([this](const Ptr<TrackEntry>&) { m_Heard += "end "; });
        return entry;
    }
    std::string Hear(float seconds) {
        m_Doll->Advance(seconds);
        // A handler called from inside Advance would have written something by now.
        EXPECT_EQ(m_Heard, "") << "inside Advance";
        // Zero seconds deliver what is waiting without moving the animation on.
        FrameLoop::RunFrame(0);
        return std::exchange(m_Heard, {});
    }

    std::string m_Heard;
};

TEST_F(TracksTest, Poses) {
    // "walk" stands at x 100 and rotation 10 after its second, and "far" is at 1000 and 0. A
    // quarter into the mix, at 0.1 of 0.4 seconds, x is 100 * 0.75 + 1000 * 0.25 = 325 and the
    // rotation 7.5.
    const auto mixToFar = [&](float threshold) {
        Play(0, "walk")->attachmentThreshold = threshold;
        m_Doll->Advance(1);
        Play(0, "far")->mixDuration = 0.4f;
    };
    // The expected numbers follow from "walk" moving the arm from x 0 to 100 in one second, at
    // rotation 10. Played in reverse it starts at the far end, hence 90 after 0.1 seconds; turned
    // round at 1.4 it goes back from 0.4 to 0.3, hence 30. In the mix within a mix, the older one
    // goes on to x 550 and rotation 5 while "wave" reaches half: 275 and 2.5 + 45 = 47.5.
    const struct {
        const char* name;
        std::function<void()> start;
        float seconds, x, rotation;
        const char* eye;
    } cases[] = {
        {"plain", [&] { Play(0, "walk"); }, 0.1f, 10, 10, "eye"},
        {"the last frame stays", [&] { Play(0, "walk"); }, 3.3f, 100, 10, "shut"},
        {"loop", [&] { Play(0, "walk", true); }, 3.1f, 10, 10, "eye"},
        {"reverse", [&] { Play(0, "walk")->SetReversed(true); }, 0.1f, 90, 10, "shut"},
        {"turning round midway",
         [&] { Play(0, "walk", true), m_Doll->Advance(1.4f), Tracks().GetCurrent(0)->SetReversed(true); },
         0.1f, 30, 10, "shut"},
        {"both time scales", [&] { Play(0, "walk")->timeScale = 2, m_Doll->SetTimeScale(3); }, 0.1f, 60, 10,
         "shut"},
        {"track time", [&] { Play(0, "walk")->SetTrackTime(0.5f); }, 0.1f, 60, 10, "shut"},
        {"a higher track", [&] { Play(1, "wave"), Play(0, "walk"); }, 0.5f, 50, 90, "shut"},
        {"mix", [&] { mixToFar(0); }, 0.1f, 325, 7.5f, "eye"},
        {"mix keeps attachments", [&] { mixToFar(1); }, 0.3f, 775, 2.5f, "shut"},
        {"mix is over", [&] { mixToFar(1); }, 0.5f, 1000, 0, "eye"},
        {"mix in a mix", [&] { mixToFar(0), m_Doll->Advance(0.1f), Play(0, "wave")->mixDuration = 0.2f; },
         0.1f, 275, 47.5f, "eye"},
        {"nothing to mix from", [&] { Play(0, "far")->mixDuration = 1; }, 0.1f, 1000, 0, "eye"},
        {"empty fades to the track below",
         [&] { Play(0, "walk"), Play(1, "wave"), Tracks().SetEmptyAnimation(1, 1); }, 0.5f, 50, 50, "shut"},
        {"empty at once", [&] { Play(0, "walk"), m_Doll->Advance(1), Tracks().SetEmptyAnimation(0, 0); }, 0,
         0, 0, "eye"},
        {"one track cleared", [&] { Play(0, "walk"), Play(1, "wave"), Tracks().ClearTrack(0); }, 0.5f, 0, 90,
         "eye"},
        {"an unknown name",
         [&] {
             // The failed Play must leave this one running, so x still comes to 10.
             Play(0, "walk");
             EXPECT_THROW(Play(0, "fly"), Error);
         },
         0.1f, 10, 10, "eye"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        // A new doll for each case, as tracks and time scales would carry over. The lambdas read
        // m_Doll when they run, so they reach the new one.
        m_Doll = MakeDoll();
        test.start();
        m_Doll->Advance(test.seconds);
        EXPECT_NEAR(Arm().position.x, test.x, 0.01);
        EXPECT_NEAR(Arm().rotation, test.rotation, 0.01);
        EXPECT_EQ(Figure().GetAttachment(Eye)->GetName(), test.eye);
    }
}

TEST_F(TracksTest, NoticesComeOnceForEachLoopInOrder) {
    Listen(true);
    // One long step passes two ends and must report both rounds in full, then the "left" of the
    // third.
    EXPECT_EQ(Hear(2.25f), "left right end left right end left ");
    EXPECT_EQ(Hear(0.25f), "right ");
    EXPECT_EQ(Hear(0.25f), "");
    Listen(false);
    // Without a loop the end comes once, however far the step goes beyond it.
    EXPECT_EQ(Hear(5), "left right end ");
    EXPECT_EQ(Hear(5), "");
    Listen(true)->SetReversed(true);
    EXPECT_EQ(Hear(1.75f), "right left end right ");
    // Jumping to the end skips the events on the way; only the end itself is still told.
    Listen(false)->SetTrackTime(1);
    EXPECT_EQ(Hear(0.1f), "end ");
}

// Three seconds hold three rounds, yet only the first is heard: what the handler does at the first
// end drops the notices still waiting. The destroying deed stands last, as the others need the
// doll.
TEST_F(TracksTest, AHandlerMayPlayClearRebuildOrDestroy) {
    const std::function<void()> deeds[] = {[&] { Play(0, "far"); }, [&] { Tracks().ClearTracks(); },
                                           [&] { m_Doll->Rebuild(); },
                                           [&] { m_Doll->GetObject()->DestroyNow(); }};
    for (const auto& deed : deeds) {
        Listen(true)->completed.Add([&](const Ptr<TrackEntry>&) { deed(); });
        EXPECT_EQ(Hear(3), "left right end ");
    }
}

// The "left" after the "end " shows that later notices still come once a handler has thrown.
TEST_F(TracksTest, AHandlerThatThrowsIsLoggedAndTheRestIsHeard) {
    LogRecorder log;
    Listen(true)->completed.Add([](const Ptr<TrackEntry>&) { throw Error("ouch"); });
    EXPECT_EQ(Hear(1.1f), "left right end left ");
    EXPECT_NE(log.Take().find("ouch"), std::string::npos);
}

// Nothing stops the track time, Tracks moves it and tells events but leaves the arm alone, Full
// poses too. The last x is 20 and not 30, because the frame spent in Nothing is not made up for.
TEST_F(TracksTest, UpdateModesWhileUnseen) {
    m_Doll->SetUpdateMode(SkeletonUpdateMode::Nothing);
    const Ptr<TrackEntry> entry = Listen(true);
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(entry->GetTrackTime(), 0);
    m_Doll->SetUpdateMode(SkeletonUpdateMode::Tracks);
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(m_Heard, "left ");
    EXPECT_EQ(Arm().position.x, 0);
    m_Doll->SetUpdateMode(SkeletonUpdateMode::Full);
    FrameLoop::RunFrame(0.1);
    EXPECT_NEAR(Arm().position.x, 20, 0.01);
}

}  // namespace
}  // namespace halcyon
