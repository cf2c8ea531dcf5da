#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

#include "engine/app/FrameLoop.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Error.h"
#include "engine/media/tests/Formula.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

const std::string& ToneFile() {  // half a second at 440 Hz, at another rate than the mixer's
    static const std::string file = RenderFormula("aevalsrc=0.5*sin(2*PI*440*t):d=0.5:s=32000", ".mp3");
    return file;
}

class AudioTest : public testing::Test {
protected:
    AudioTest() { source->clip = Make<AudioClip>(DecodeSound(ToneFile())); }
    ~AudioTest() override { World::Clear(); }

    /// The loudness once a change has settled.
    static float Hear(double seconds = 0.1) {
        FrameLoop::RunFrame(0.05);
        Mixer::Listen();
        FrameLoop::RunFrame(seconds);
        return Mixer::Listen();
    }

    Ref<SceneObject> object = SceneObject::New("Speaker");
    Ref<AudioSource> source = object->AddComponent<AudioSource>();
};

TEST_F(AudioTest, AClipArrivesAtItsPitchAndLength) {
    EXPECT_NEAR(source->clip->GetLength(), 0.5, 0.01);
    source->Play();
    int rises = 0;
    double seconds = 0;
    for (bool isHigh = false; source->IsPlaying() && seconds < 2; seconds += 0.01) {
        FrameLoop::RunFrame(0.01);
        const std::span<const float> mixed = Mixer::GetLastMixed();
        for (std::size_t i = 0; i < mixed.size(); i += 2)
            if (isHigh ? mixed[i] < -0.1f : mixed[i] > 0.1f) rises += isHigh = !isHigh;
    }
    EXPECT_NEAR(rises, 220, 2);
    EXPECT_NEAR(seconds, 0.5, 0.03);
}

TEST_F(AudioTest, EachControlDoesWhatItSays) {
    source->playsWhenEnabled = false;
    source->Play();
    const float full = Hear();
    ASSERT_GT(full, 0.1f);
    const struct {
        const char* name;
        std::function<void()> change;
        float loudness;
    } cases[] = {
        {"volume", [&] { source->volume = 0.25f; }, 0.25f},
        {"mute", [&] { source->mute = true; }, 0},
        {"stop", [&] { source->Stop(); }, 0},
        {"the end", [&] { FrameLoop::RunFrame(0.6); }, 0},
        {"loop", [&] { source->loop = true, FrameLoop::RunFrame(0.6); }, 1},
        {"deactivation", [&] { object->SetActive(false), object->SetActive(true); }, 0},
        {"another clip waits for the next play", [&] { source->clip = nullptr; }, 1},
        {"the clip is unloaded", [&] { source->clip->Destroy(); }, 0},
    };
    for (const auto& [name, change, loudness] : cases) {
        source->clip = Make<AudioClip>(DecodeSound(ToneFile()));
        source->volume = 1, source->mute = source->loop = false;
        source->Play();
        change();
        EXPECT_NEAR(Hear() / full, loudness, 0.03) << name;
    }
}

TEST_F(AudioTest, ACrowdOfLoopsLeavesVoicesAndItsNearestAreHeard) {
    SceneObject::New("Ear")->AddComponent<AudioListener>();
    std::vector<Ref<AudioSource>> steps;
    for (int i = 0; i < 300; ++i) {  // more than the library has voices
        const Ref<AudioSource> step =
            steps.emplace_back(SceneObject::New("Step")->AddComponent<AudioSource>());
        step->GetTransform()->SetPosition({0, 0, float(10 + i)});
        step->clip = source->clip, step->loop = true, step->spatialBlend = 1;
        step->volume = i == 299 ? 1 : 0;
        step->Play();
    }
    EXPECT_EQ(Hear(), 0);
    EXPECT_TRUE(steps.back()->IsPlaying());
    source->Play();
    EXPECT_GT(Hear(), 0.1f);
    source->Stop();

    steps.back()->GetTransform()->SetPosition({0, 0, 1});
    EXPECT_GT(Hear(), 0.1f);
    steps[200]->loop = false;
    Hear();
    EXPECT_FALSE(steps[200]->IsPlaying());
}

TEST_F(AudioTest, LoudnessFallsWithDistanceButNeverToSilence) {
    const Ref<Transform> ear = SceneObject::New("Ear")->AddComponent<AudioListener>()->GetTransform();
    ear->SetEulerAngles({90, 0, 0});
    source->Play();
    const float flat = Hear();
    source->spatialBlend = 1;
    for (const auto& [height, loudness] : {std::pair{2.0f, 1.0f}, {8, 0.625f}, {10, 0.5f}, {40, 0.5f}}) {
        ear->SetPosition({0, height, 0});
        source->Play();
        EXPECT_NEAR(Hear() / flat, loudness, 0.02) << height;
    }
}

TEST(Sounds, ThatAreDamagedAreRefused) {
    for (const std::string& file : {std::string(), std::string("RIFF....WAVE"), ToneFile().substr(0, 20)})
        EXPECT_THROW(DecodeSound(file), Error);
}

}  // namespace
}  // namespace halcyon
