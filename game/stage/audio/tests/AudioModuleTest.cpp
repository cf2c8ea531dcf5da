/*
 * Tests the audio module as a whole: tones are rendered to MP3, packed into bundles, played
 * through AudioFacade and measured in the mixer's output. The fixture loads the clips, sets up a
 * camera that also listens, and starts a fresh module at full volume. Wait then moves the game on
 * in frames of 20 ms, and Hear tells how strong a pitch is. Levels are mostly compared with a full
 * level measured earlier in the same test.
 */
#include <complex>
#include <numbers>

#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/media/tests/Formula.h"
#include "engine/platform/Settings.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeFacade.h"
#include "game/stage/audio/AudioFacade.h"
#include "game/stage/audio/AudioModule.h"
#include "tools/pack/tests/PackedContent.h"

namespace halcyon::test {
namespace {

// In a frame of 20 ms they make 6 and 18 whole periods, so Hear can tell them apart. Low.mp3 and
// Beep.mp3 share the low tone, so kLow stands for music in one test and for sounds in the others.
constexpr int kLow = 300, kHigh = 900;  // Hz

// Rendering and packing happen once, for the first test that asks; the static content serves the
// later ones.
const PackedContent& Tones() {
    static const PackedContent content;
    if (content.IsPacked()) return content;
    // A tone lasts one second, so whatever is still heard after that must be looping.
    const auto tone = [](int pitch) {
        return RenderFormula("aevalsrc=0.5*sin(2*PI*" + std::to_string(pitch) + "*t):d=1", ".mp3");
    };
    const std::string low = tone(kLow);
    const TestFile files[] = {
        {"bundles/a.asset",
         R"({"class": "XBundleConfig", "dirBundleList": [{"dir": "Music"}, {"dir": "Audio"}]})"},
        {"builtin/Scene/EmptyScene.scene", "{}"},
        {"content/Music/Low.mp3", low},
        {"content/Music/High.mp3", tone(kHigh)},
        {"content/Audio/Beep.mp3", low},
    };
    content.Write(files);
    content.Pack();
    return content;
}

class AudioModuleTest : public testing::Test {
protected:
    AudioModuleTest() {
        Log::SetShown(LogKind::Line, false);
        Tones().Use(m_Folder.path);
        XFacade::Init();
        Screen::SetSize(600, 600);
        // From now on they come at once.
        for (const char* path : {"Music/Low.mp3", "Music/High.mp3", "Audio/Beep.mp3"}) {
            bool isThere = false;
            // The callback writes to a local of this pass, so the pass must not end before the
            // clip has arrived.
            XResourceLoader::GetInstance()->LoadAssetAsync(path, &TypeOf<AudioClip>(),
                                                           [&](const Ptr<Asset>&) { isThere = true; });
            RunUntil([&] { return isThere; });
        }
        // The camera hangs 10 above the origin and looks straight down. The origin is thus in the
        // middle of its view, and a point 500 to the side is outside it.
        const Ref<SceneObject> camera = SceneObject::New("UniqueCamera");
        camera->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
        camera->GetTransform()->SetPosition({0, 10, 0});
        camera->GetTransform()->SetEulerAngles({90, 0, 0});
        camera->AddComponent<Camera>()->SetOrthographic(true);
        camera->AddComponent<AudioListener>();
        camera->AddComponent<SoundController>();
        Restart();
        // The new module may have taken over volumes saved by an earlier test, so both are set to
        // full.
        AudioFacade::SetMusicVolume(100);
        AudioFacade::SetSoundVolume(100);
    }
    ~AudioModuleTest() override {
        ModuleManager::OfGame().Remove<AudioModule>();
        World::Clear();
        VersionManager::DestroyInstance();
        // The loop ends only because an unloaded bundle leaves the list.
        while (!Bundle::AllOpen().empty())
            Bundle::AllOpen().back()->Unload(true);
        Bundle::SetKey({});
    }

    // Replaces the module as a new start of the game would, so that volumes have to come back from
    // the settings.
    static void Restart() {
        ModuleManager::OfGame().Remove<AudioModule>();
        ModuleManager::OfGame().Add<AudioModule>();
        AudioFacade::GetAudioModule()->Init();
    }
    static void Wait(double seconds) {
        // The margin of 0.001 absorbs rounding: 0.6 gives 30 frames, and a tiny remainder does not
        // add another.
        for (; seconds > 0.001; seconds -= 0.02)
            FrameLoop::RunFrame(0.02);
    }
    /// How strong a pitch was in the last frame.
    static double Hear(int pitch) {
        // Correlates one channel with a wave of the given pitch. Two channels alternate, so i goes
        // up by 2 and sample i is heard at i / 2 / kRate seconds, which turns 2 * pi into pi. The
        // size of the sum does not depend on the phase. For a sine of amplitude A, n / 2 samples
        // add up to about A * n / 4, so the factor 4 / n gives A back.
        const std::span<const float> mixed = Mixer::GetLastMixed();
        std::complex<double> sum;
        for (std::size_t i = 0; i < mixed.size(); i += 2)
            sum += std::polar(1.0, std::numbers::pi * pitch * double(i) / Mixer::kRate) * double(mixed[i]);
        return 4 * std::abs(sum) / double(mixed.size());
    }

    const TemporaryFolder m_Folder;
};

TEST_F(AudioModuleTest, MusicFadesFromOnePieceToTheNextAndBack) {
    AudioFacade::PlayMusic(1, "Low");
    Wait(0.6);
    const double full = Hear(kLow);
    ASSERT_GT(full, 0.1);

    const int boss = AudioFacade::PlayMusic(2, "High");
    // A fade takes half a second: after 0.26 s both pieces are near the middle, and 0.34 s later
    // it is over.
    Wait(0.26);
    EXPECT_NEAR(Hear(kLow) / full, 0.5, 0.12);
    EXPECT_NEAR(Hear(kHigh) / full, 0.5, 0.12);
    Wait(0.34);
    EXPECT_NEAR(Hear(kLow) / full, 0, 0.02);
    EXPECT_NEAR(Hear(kHigh) / full, 1, 0.05);

    // With the higher type gone the first piece comes back, at half its level because the volume
    // is halved meanwhile.
    AudioFacade::StopMusic(boss);
    AudioFacade::SetMusicVolume(50);
    Wait(1.5);  // beyond the clip's end
    EXPECT_NEAR(Hear(kLow) / full, 0.5, 0.05);
    EXPECT_NEAR(Hear(kHigh) / full, 0, 0.02);
    AudioFacade::SetMusicMute(true);
    Wait(0.1);
    EXPECT_NEAR(Hear(kLow) / full, 0, 0.02);
}

TEST_F(AudioModuleTest, AControllerHasFivePlayersAndALoopKeepsItsOwn) {
    // Only the first one loops. With all five players busy the sixth request fails but still uses
    // up a number, which is why the next sound gets 7 and not 6.
    for (int id = 1; id <= 5; ++id)
        EXPECT_EQ(AudioFacade::PlaySound("Beep", id == 1), id);
    EXPECT_EQ(AudioFacade::PlaySound("Beep"), kNoPlayId);
    Wait(1.2);
    EXPECT_GT(Hear(kLow), 0.1);
    AudioFacade::StopSound(1);
    Wait(0.1);
    EXPECT_LT(Hear(kLow), 0.01);
    EXPECT_EQ(AudioFacade::PlaySound("Beep"), 7);
}

// Giving back stops the loop, while the single beep plays on to its end: it is heard after 0.5 s
// and gone after 1.1 s. Until then the controller must not be lent again.
TEST_F(AudioModuleTest, ABorrowedControllerReturnsOnceAndWhenItsSoundsHaveEnded) {
    const Ref<SoundController> first = AudioFacade::CreateSoundController();
    first->PlaySound("Beep", true);
    first->PlaySound("Beep", false);
    AudioFacade::RestoreSoundController(first);
    AudioFacade::RestoreSoundController(first);
    Wait(0.5);
    EXPECT_GT(Hear(kLow), 0.1);
    EXPECT_NE(AudioFacade::CreateSoundController(), first);
    Wait(0.6);
    EXPECT_LT(Hear(kLow), 0.01);

    AudioFacade::PlaySoundAtPosition("Beep", {500, 0, 0});  // out of view: it is back at once
    // Two requests in a row show that the double return has not listed the controller twice, or
    // both would get the same one.
    EXPECT_EQ(AudioFacade::CreateSoundController(), first);
    EXPECT_NE(AudioFacade::CreateSoundController(), first);
    AudioFacade::PlaySoundAtPosition("Beep", {});
    Wait(0.2);
    EXPECT_GT(Hear(kLow), 0.05);
}

TEST_F(AudioModuleTest, VolumeAndMuteReachEveryController) {
    AudioFacade::CreateSoundController()->PlaySound("Beep", true);
    AudioFacade::PlaySound("Beep", true);
    Wait(0.2);
    const double full = Hear(kLow);
    AudioFacade::SetSoundVolume(40);
    Wait(0.2);
    EXPECT_NEAR(Hear(kLow) / full, 0.4, 0.05);
    AudioFacade::SetSoundMute(true);
    AudioFacade::CreateSoundController()->PlaySound("Beep", true);
    Wait(0.2);
    EXPECT_LT(Hear(kLow), 0.01);
}

TEST_F(AudioModuleTest, EachVolumeOutlivesARestart) {
    // Only the music volume is stored here, and the sound volume follows it as long as it has no
    // value of its own. Once both are saved, they come back separately.
    Settings::SetInt("CsMusicVolumePrefKey", 55);  // as an older client has left it
    Restart();
    EXPECT_EQ(AudioFacade::GetSoundVolume(), 55);
    AudioFacade::SetMusicVolume(30);
    AudioFacade::SetSoundVolume(80);
    AudioFacade::SaveVolume();
    Restart();
    EXPECT_EQ(AudioFacade::GetMusicVolume(), 30);
    EXPECT_EQ(AudioFacade::GetSoundVolume(), 80);
}

}  // namespace
}  // namespace halcyon::test
