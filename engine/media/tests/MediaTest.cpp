/*
 * Runs the player and the web view through whole frames and checks pictures, notices and
 * addresses. The video fixture renders a clip whose greys number its pictures, so one texel tells
 * which picture the target shows. It also acts as the clip's field reader, to count reported
 * problems, and collects each notice as a letter. Time moves only by the seconds given to
 * RunFrame.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/input/Input.h"
#include "engine/media/VideoPlayer.h"
#include "engine/media/WebView.h"
#include "engine/media/tests/Formula.h"
#include "engine/platform/Device.h"
#include "engine/render/tests/GlTest.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

/// Ten pictures in a second. The upper half of picture n has the grey 20 n; the lower half is black.
const std::string& VideoFile() {
    static const std::string file = RenderFormula(
        "color=s=32x32:r=10:d=1,format=gbrp,geq=r='lt(Y,16)*N*20':g='lt(Y,16)*N*20':b='lt(Y,16)*N*20',format="
        "yuv420p",
        ".mp4");
    return file;
}

class VideoTest : public GlTest, FieldReader {
protected:
    VideoTest() {
        player->SetClip(Load(VideoFile()));
        player->SetTarget(Make<RenderTexture>(20, 20));
        player->Prepared.Add([this] { notices += 'P'; });
        player->Started.Add([this] { notices += 'S'; });
        player->EndReached.Add([this] { notices += 'E'; });
    }
    ~VideoTest() override { World::Clear(); }

    Ptr<VideoClip> Load(const std::string& file) { return VideoClip::Prepare(file)(*this).As<VideoClip>(); }
    int PictureAfter(double seconds) {
        FrameLoop::RunFrame(seconds);
        // Row 17 of 20 counts from the bottom and so lies in the grey upper half. Adding 10 rounds
        // to the nearest picture: greys from 50 to 69 all give 3, which absorbs the loss from
        // coding.
        return (player->GetTarget()->Read().At(10, 17).g + 10) / 20;
    }

    Ref<VideoPlayer> player = SceneObject::New("Video")->AddComponent<VideoPlayer>();
    std::string notices;
    int problems = 0;

private:
    Object* FindInTemplate(std::string_view, const Type&) override { return nullptr; }
    Ptr<Counted> FindAsset(std::string_view, const Type&) override { return nullptr; }
    void Report(const std::string&) override { ++problems; }
};

TEST_F(VideoTest, PlaysPausesStepsAndSeeks) {
    EXPECT_NEAR(player->GetLength(), 1, 0.01);
    player->Play();
    EXPECT_EQ(notices, "") << "never inside the call";
    // This frame opens the clip and sends both notices, but its 0.1 seconds are not played.
    EXPECT_EQ(PictureAfter(0.1), 0);
    // At 0.35 the pictures for 0, 0.1, 0.2 and 0.3 are due, and the last of them stays.
    EXPECT_EQ(PictureAfter(0.35), 3);
    EXPECT_LT(player->GetTarget()->Read().At(10, 2).g, 10) << "upright";
    player->Pause();
    EXPECT_EQ(PictureAfter(0.3), 3);
    player->StepForward();
    // The step set the time to 0.4; the frame's own 0.3 does not count while paused.
    EXPECT_EQ(PictureAfter(0.3), 4);
    player->SetTime(0.15);
    EXPECT_EQ(PictureAfter(0.3), 1);
    EXPECT_TRUE(player->IsPaused());

    player->Play();
    // Spends the frame that only sends the second Started.
    PictureAfter(0);
    // The time stops at the length, and the last picture remains.
    EXPECT_EQ(PictureAfter(2), 9);
    EXPECT_FALSE(player->IsPlaying());
    // Opened once, played twice, ended once.
    EXPECT_EQ(notices, "PSSE");
}

TEST_F(VideoTest, ItsPictureCanBeCopied) {
    // Set before the clip is open, so this also tests the rewind on opening. Picture 5 is due at
    // 0.55 and has the grey 100.
    player->SetTime(0.55);
    player->Prepare();
    FrameLoop::RunFrame(0.1);
    EXPECT_NEAR(player->GetTarget()->Copy()->Read().At(10, 17).g, 100, 10);
}

TEST_F(VideoTest, TellsOfEveryLoopAndBearsWhatListenersDo) {
    player->isLooping = true;
    player->Play();
    // The times reached are 0, 0.75, 1.25 and 1.15; the last two wrap to 0.25 and 0.15, each with
    // an E.
    for (const auto& [step, picture] : {std::pair{0.0, 0}, {0.75, 7}, {0.5, 2}, {0.9, 1}})
        EXPECT_EQ(PictureAfter(step), picture);
    EXPECT_EQ(notices, "PSEE");
    // The next frame passes the end once more, and the listener destroys the player in the midst
    // of its own frame step.
    player->EndReached.Add([this] { player->GetObject()->DestroyNow(); });
    FrameLoop::RunFrame(1);
    EXPECT_FALSE(player);
}

TEST_F(VideoTest, DamagedFilesHaveLengthZeroAndOpenNothing) {
    const TemporaryFolder folder;
    Files::Write(folder.path + "/secret.mp4", VideoFile());
    // An empty file, half a video and a playlist. ffmpeg writes the index of an mp4 at its end, so
    // the half lacks it. The playlist names a video that would play, so a length of 0 shows that
    // it was not followed.
    const std::string files[] = {
        "", VideoFile().substr(0, VideoFile().size() / 2),
        "#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n" + folder.path + "/secret.mp4\n#EXT-X-ENDLIST\n"};
    for (const std::string& file : files) {
        player->SetClip(Load(file));
        player->Play();
        FrameLoop::RunFrame(0.1);
        EXPECT_EQ(player->GetLength(), 0);
        EXPECT_FALSE(player->IsPrepared());
    }
    EXPECT_EQ(problems, 3);
    EXPECT_EQ(notices, "");
}

TEST_F(VideoTest, HasNothingToPlayWithoutClip) {
    LogRecorder log;
    player->Play();
    player->SetClip(nullptr);
    // Needed again, because changing the clip stopped the player.
    player->Play();
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(player->GetLength(), 0);
    EXPECT_FALSE(player->IsPrepared());
    EXPECT_EQ(log.Take(), "");
}

TEST(WebViews, OpenWebPagesOnlyAndCloseWhenAllAgree) {
    std::string seen;
    // Records the addresses instead of starting a browser.
    Device::SetAddressOpener([&](const std::string& address) { seen += address + " "; });
    const Ref<WebView> view = SceneObject::New("Web")->AddComponent<WebView>();
    view->PageFailed.Add([&](int, std::string) { seen += "failed "; });
    view->Load("https://example.org/a");
    EXPECT_EQ(seen, "");
    view->Show();
    view->Reload();
    // The view shows, so Load tries the address at once; it ends in PageFailed and never reaches
    // the opener.
    view->Load("mailto:somebody@example.org");
    EXPECT_EQ(seen, "https://example.org/a https://example.org/a failed ");

    bool agrees = false;
    // The second callback always agrees, so the first round shows that one refusal keeps the view
    // open.
    view->MayClose = {[&] { return agrees; }, [] { return true; }};
    for (const bool answer : {false, true}) {
        agrees = answer;
        Input::Key("Escape", true), Input::Key("Escape", false);
        FrameLoop::RunFrame(0.1);
        EXPECT_EQ(view->IsShown(), !agrees);
    }
    // The opener refers to the local `seen`, so it must go before the test returns.
    Device::SetAddressOpener(nullptr);
    World::Clear();
}

}  // namespace
}  // namespace halcyon
