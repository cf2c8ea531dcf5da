/*
 * Plays rendered tones through sources, the mixer and a speaker, and measures what comes out:
 * pitch, length, loudness and the steps between moments. AudioTest runs frames of a chosen length
 * and reads the mixer's buffer, so real time does not matter there; SpeakerTest has SDL write to a
 * pipe and reads that against the clock. The mixer's state outlives a test, so the fixtures end
 * what they have started. The last tests read sounds without playing them.
 */
#include <cmath>
#include <complex>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <numbers>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

#include "engine/app/FrameLoop.h"
#include "engine/asset/Background.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Error.h"
#include "engine/media/tests/Formula.h"
#include "engine/platform/QuietTerminal.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

/// Half a second at 440 Hz, at another rate than the mixer's, and loud up to its ends.
const std::string& ToneFile() {
    static const std::string file = RenderFormula("aevalsrc=0.5*cos(2*PI*440*t):d=0.5:s=32000", ".mp3");
    return file;
}

class AudioTest : public testing::Test {
protected:
    AudioTest() { source->clip = Make<AudioClip>(ReadSound(ToneFile())); }
    ~AudioTest() override {
        World::Clear();
        FrameLoop::RunFrame(0.1);  // what still fades out is not the next test's
    }

    /// The loudness once a change has settled.
    static float Hear(double seconds = 0.1) {
        FrameLoop::RunFrame(0.05);
        // Called to set the sums back, so that the first frame, in which the loudness may still
        // glide, does not count.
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
        // Looks at the left ear. It has to pass 0.1 and -0.1 in turn, so ripples around zero do
        // not count; rises grows by the new isHigh, 1 on the way up and 0 on the way down. 440 Hz
        // for 0.5 seconds make 220.
        for (std::size_t i = 0; i < mixed.size(); i += 2)
            if (isHigh ? mixed[i] < -0.1f : mixed[i] > 0.1f) rises += isHigh = !isHigh;
    }
    EXPECT_NEAR(rises, 220, 2);
    EXPECT_NEAR(seconds, 0.5, 0.03);
}

TEST_F(AudioTest, AHighToneOfAnotherRateComesAlone) {
    source->clip =
        Make<AudioClip>(ReadSound(RenderFormula("aevalsrc=0.5*sin(2*PI*14000*t):s=48000:d=0.5", ".mp3")));
    source->Play();
    FrameLoop::RunFrame(0.1);
    FrameLoop::RunFrame(0.3);
    const std::span<const float> mixed = Mixer::GetLastMixed();
    std::complex<double> tone;
    double all = 0;
    for (std::size_t i = 0; i < mixed.size(); i += 2) {
        // i counts values, two to a moment, hence π and not 2π.
        tone += std::polar(1.0, std::numbers::pi * 14000 * double(i) / Mixer::kRate) * double(mixed[i]);
        all += mixed[i] * mixed[i];
    }
    // For a lone tone of amplitude A over N moments, the size of tone is A·N/2, all is A²·N/2 and
    // there are 2N values: the fraction is 1, and nothing is left for others.
    const double others = 1 - std::norm(tone) * 4 / (all * double(mixed.size()));
    EXPECT_LT(others, 0.001);  // of the energy
}

/// Two sources play it, one a second behind the other, and beyond its end.
TEST_F(AudioTest, ALongSoundIsDecodedAsItPlaysAndLoopsWithoutAGap) {
    // It has the mixer's own rate, so its moments pass the resampler unaltered and can be compared
    // one by one. The rising pitch on the left gives a wrong place away.
    const std::string file = RenderFormula(
        "aevalsrc=0.3*sin(900*t*t)|0.2*sin(3000*t):d=4:s=" + std::to_string(Mixer::kRate), ".mp3");
    const auto clip = Make<AudioClip>(ReadSound(file));
    // Some 352800 values, 4 seconds in two channels, are more than the 262144 that are held
    // decoded.
    ASSERT_TRUE(clip->GetSound()->values.empty());
    std::vector<std::int16_t> values(clip->GetSound()->length * 2);
    SoundDecoder decoder(file);
    for (std::size_t i = 0; i < values.size();)
        i += decoder.Read(std::span(values).subspan(i));

    const Ref<AudioSource> second = object->AddComponent<AudioSource>();
    std::vector<float> heard;
    std::size_t secondStart = 0;
    for (int frame = 0; frame < 95; ++frame) {
        if (frame == 0 || frame == 10) {
            const Ref<AudioSource> next = frame == 0 ? source : second;
            next->clip = clip, next->loop = true;
            next->Play();
            secondStart = heard.size();
            // A frame without length takes no moments, but makes the stream and starts its
            // decoding, which WaitForWorkers then lets finish. Else the first real frame could
            // find nothing to take.
            FrameLoop::RunFrame(0);
        }
        WaitForWorkers();
        FrameLoop::RunFrame(0.1);
        heard.insert(heard.end(), Mixer::GetLastMixed().begin(), Mixer::GetLastMixed().end());
    }
    constexpr std::size_t kLate = 16;  // eight moments, for it looks ahead
    // Both sources wrap at the sound's end, where a gap of one moment would shift all that
    // follows. Together they reach about 0.6, so the limiter leaves them as they are.
    for (std::size_t i = kLate; i < heard.size(); ++i) {
        const int first = values[(i - kLate) % values.size()],
                  other = i < secondStart + kLate ? 0 : values[(i - kLate - secondStart) % values.size()];
        ASSERT_NEAR(heard[i], float(first + other) / 32767, 0.001) << i;
    }
}

TEST_F(AudioTest, EachControlDoesWhatItSays) {
    // Else the case that deactivates the object and activates it again would start the sound anew.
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
        // A new one for each case, for one of them takes the clip away and another destroys it.
        source->clip = Make<AudioClip>(ReadSound(ToneFile()));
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
        // The one that could be heard is the farthest, at 309, while the 16 that are mixed stand
        // at 10 to 25.
        step->volume = i == 299 ? 1 : 0;
        step->Play();
    }
    EXPECT_EQ(Hear(), 0);
    EXPECT_TRUE(steps.back()->IsPlaying());
    // A sound without a place does not compete for those 16.
    source->Play();
    EXPECT_GT(Hear(), 0.1f);
    source->Stop();

    // Now it is the nearest, and closer than minDistance, so it sounds at its full loudness.
    steps.back()->GetTransform()->SetPosition({0, 0, 1});
    EXPECT_GT(Hear(), 0.1f);
    // A waiting voice that no longer loops has nothing to wait for: it ends unheard instead of
    // starting late.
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
    // At 8 it is minDistance 5 ÷ 8 = 0.625. A distance of 2 counts as 5, and one of 40 as
    // maxDistance, 10, which gives 0.5.
    for (const auto& [height, loudness] : {std::pair{2.0f, 1.0f}, {8, 0.625f}, {10, 0.5f}, {40, 0.5f}}) {
        ear->SetPosition({0, height, 0});
        // Four measurements of 0.15 seconds last longer than the tone, so it starts again for
        // each.
        source->Play();
        EXPECT_NEAR(Hear() / flat, loudness, 0.02) << height;
    }
}

/// The loudness of the left ear (0) or of the right one (1).
double LoudnessOf(std::size_t ear, std::span<const float> mixed) {
    double sum = 0;
    for (std::size_t i = ear; i < mixed.size(); i += 2)
        sum += mixed[i] * mixed[i];
    return std::sqrt(2 * sum / double(mixed.size()));
}

TEST_F(AudioTest, ASoundComesFromItsSideOfThatWhichTheEarIsAheadOf) {
    const Ref<AudioListener> listener = SceneObject::New("Ear")->AddComponent<AudioListener>();
    listener->GetTransform()->SetEulerAngles({90, 0, 0});
    listener->GetTransform()->SetPosition({0, 10, 0});
    // This puts the ear on the ground, 4 beside the object, which is then wholly to one side. From
    // a height of 10, side would be 4 / 10.77 = 0.37 and one ear 1.48 times as loud as the other,
    // too little for the test.
    listener->ahead = 10;
    source->spatialBlend = 1, source->loop = true;
    source->Play();
    for (const float x : {-4, 4}) {
        object->GetTransform()->SetPosition({x, 0, 0});
        Hear();
        const std::span<const float> mixed = Mixer::GetLastMixed();
        const bool isRight = x > 0;
        EXPECT_GT(LoudnessOf(isRight, mixed), 2 * LoudnessOf(!isRight, mixed)) << x;
    }
}

TEST_F(AudioTest, NothingClicksAsItStops) {
    constexpr float kSteepest = 0.1f;  // from one moment to the next: thrice the tone's own, for its seam
    source->loop = true;
    for (int i = 0; i < 10; ++i) {
        source->Play();
        // From 0.49 to 0.5017 seconds, around the tone's length of 0.5.
        FrameLoop::RunFrame(0.49 + i * 0.0013);  // also shortly before it starts again
        // The left value of the last moment, so that the step from one frame to the next is
        // checked too.
        float last = *(Mixer::GetLastMixed().end() - 2);
        source->Stop();
        // They last 0.08 seconds in all, and the fade at most 0.01.
        for (int frame = 0; frame < 5; ++frame) {
            FrameLoop::RunFrame(0.016);
            const std::span<const float> mixed = Mixer::GetLastMixed();
            for (std::size_t at = 0; at < mixed.size(); at += 2)
                ASSERT_LT(std::abs(mixed[at] - std::exchange(last, mixed[at])), kSteepest);
        }
        EXPECT_EQ(last, 0);
    }
}

/// The device is a pipe: whoever closes it takes the device away.
class SpeakerTest : public AudioTest {
protected:
    SpeakerTest() {
        // Writing to a pipe whose reader has gone raises SIGPIPE, which would end the whole test
        // program.
        std::signal(SIGPIPE, SIG_IGN);
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", "1", 1);  // it plays as fast as it is heard
        Mixer::PreferDevice(true);
        source->loop = true;
    }
    // It runs before ~AudioTest, whose last frame thus mixes into the buffer again.
    ~SpeakerTest() override { Mixer::PreferDevice(false); }

    int PlugIn() const {
        // This removes the name; a device that has the old pipe open keeps it until the reader is
        // closed.
        std::filesystem::remove(pipe);
        mkfifo(pipe.c_str(), 0600);
        // Without O_NONBLOCK it would wait for a writer, and the device opens in a later frame.
        return open(pipe.c_str(), O_RDONLY | O_NONBLOCK);
    }
    /// How many seconds of sound come within three, or as many as are wanted.
    static double Hear(int device, double wanted, const std::function<void()>& meanwhile) {
        std::vector<float> heard(16384);
        double seconds = 0;
        for (int i = 0; i < 300 && seconds < wanted; ++i) {
            meanwhile();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            // It answers -1 while the pipe is empty and 0 while it has no writer; both count as no
            // sound.
            const ssize_t size = read(device, heard.data(), heard.size() * sizeof(float));
            const auto end = heard.begin() + std::max<ssize_t>(size, 0) / ssize_t(sizeof(float));
            const auto silent = std::count(heard.begin(), end, 0.0f);
            seconds += double(end - heard.begin() - silent) / (2 * Mixer::kRate);
        }
        return seconds;
    }
    static void RunFrame() { FrameLoop::RunFrame(0.01); }

    // It must stand before pipe, whose path is made from it.
    const TemporaryFolder folder;
    const std::string pipe = folder.path + "/device";
};

TEST_F(SpeakerTest, ThatGoesAwayAndComesBackGoesOnPlaying) {
    int device = PlugIn();
    source->Play();
    EXPECT_GT(Hear(device, 0.1, RunFrame), 0);
    // The new pipe has its reader before the old one loses its own, for Keep closes the lost
    // device and opens the next in one call.
    const int next = PlugIn();
    close(std::exchange(device, next));
    EXPECT_GT(Hear(device, 0.1, RunFrame), 0);
    EXPECT_TRUE(source->IsPlaying());
    close(device);
}

TEST_F(SpeakerTest, PlaysOnWhileAFrameIsLate) {
    const int device = PlugIn();
    // Too long to be held decoded, so workers have to go on filling the ring.
    source->clip =
        Make<AudioClip>(ReadSound(RenderFormula("aevalsrc=0.5*cos(2*PI*440*t):d=8:s=44100", ".mp3")));
    source->Play();
    EXPECT_GT(Hear(device, 0.1, RunFrame), 0);
    // No frame runs meanwhile: the device's thread mixes, and asks for more decoding as it does. 9
    // seconds are three times the ring, and more than the clip's 8, so it also loops.
    EXPECT_GT(Hear(device, 10, [] {}), 9);
    close(device);
}

TEST(Sounds, ThatAreDamagedAreRefused) {
    // The first two do not begin like an mp3; the third does, but is cut off after 20 bytes.
    for (const std::string& file : {std::string(), std::string("RIFF....WAVE"), ToneFile().substr(0, 20)})
        EXPECT_THROW(ReadSound(file), Error);
}

TEST(Sounds, WithADamagedPlaceAreAsLongWhateverTheyAreReadIn) {
    const QuietTerminal quiet;
    std::string file = ToneFile();
    file.replace(file.size() / 2, 1500, 1500, 'x');
    SoundDecoder decoder(file);
    // Asks for 1000 values at a time, where ReadSound asks for 4096.
    std::int16_t piece[1000];
    std::size_t length = 0;
    while (const std::size_t count = decoder.Read(piece))
        length += count;
    // The tone has one channel, so its values and its moments are equal in number.
    EXPECT_EQ(length, ReadSound(file)->length);
}

}  // namespace
}  // namespace halcyon
