#include "engine/audio/Mixer.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <functional>
#include <utility>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostPlacedLoops = 16;

/// The library only mixes, and need not look for a device. It reads that in the environment, which may be
/// written only before other threads start.
[[maybe_unused]] const bool kOnlyMixes =
    setenv("ALSOFT_LOGLEVEL", "0", 0) == 0 && setenv("ALSOFT_DRIVERS", "null", 1) == 0;

/// As the library counts: from the listener, who looks along -z.
Vector3 PlaceAsHeard(Vector3 inWorld) {
    Vector3 place = inWorld;
    if (const Ref<AudioListener> listener = AudioListener::GetCurrent()) {
        const Ref<Transform> ear = listener->GetTransform();
        place = ear->InverseTransformDirection(inWorld - listener->GetEarPosition());
    }
    return {place.x, place.y, -place.z};
}

/// The sound of a source, from its start until nothing of it is heard any more.
class Voice {
public:
    Voice(const AudioSource& source, ALuint buffer)
        : m_Source(&source), m_Clip(source.clip), m_Buffer(buffer) {}

    const AudioSource* GetSource() const { return m_Source; }  ///< none once that has stopped it
    ALuint GetBuffer() const { return m_Buffer; }
    bool IsPlacedLoop() const { return m_Source && m_Source->loop && m_Source->spatialBlend > 0; }
    bool IsWaiting() const { return m_State == State::Waiting; }
    void SetChosen(bool isChosen) { m_IsChosen = isChosen; }
    void Stop() { m_Source = nullptr; }

    void Step(double seconds) {
        const bool isWanted = m_Source && m_IsChosen;
        switch (m_State) {
            case State::Waiting:
                if (isWanted) Begin();
                break;
            case State::Sounding:
                if (isWanted) return Apply();
                // Cut off in the middle of its wave it would click.
                alSourcef(m_Name, AL_GAIN, 0);
                m_State = State::Fading;
                m_SecondsToSilence = 0.05;  // a device asks for its sound in pieces of half that length
                break;
            case State::Fading:
                m_SecondsToSilence -= seconds;
                if (m_SecondsToSilence <= 0) Silence();
                break;
        }
    }

    bool HasEnded() const {
        if (m_State == State::Waiting) return !m_Source || !m_Source->loop;
        ALint state = AL_STOPPED;
        alGetSourcei(m_Name, AL_SOURCE_STATE, &state);
        return state != AL_PLAYING;
    }

    void Silence() {
        if (m_State != State::Waiting) alDeleteSources(1, &m_Name);
        m_State = State::Waiting;
    }

private:
    enum class State { Waiting, Sounding, Fading };

    /// What the library is told of a source.
    struct Settings {
        bool operator==(const Settings&) const = default;
        float gain = -1, minDistance = 0, maxDistance = 0;
        bool loops = false, hasPlace = false;
        Vector3 place;
    };

    void Begin() {
        alGenSources(1, &m_Name);
        if (!m_Name) return;  // hundreds sound already
        alSourcei(m_Name, AL_BUFFER, ALint(m_Buffer));
        m_Applied = {};
        Apply();
        alSourcePlay(m_Name);
        m_State = State::Sounding;
    }

    void Apply() {
        const AudioSource& source = *m_Source;
        const bool hasPlace = source.spatialBlend > 0;
        const Settings now{source.mute ? 0 : Clamp01(source.volume),
                           source.minDistance,
                           source.maxDistance,
                           source.loop,
                           hasPlace,
                           hasPlace ? PlaceAsHeard(source.GetTransform()->GetPosition()) : Vector3{}};
        if (std::exchange(m_Applied, now) == now) return;
        alSourcef(m_Name, AL_GAIN, now.gain);
        alSourcei(m_Name, AL_LOOPING, now.loops);
        alSourcei(m_Name, AL_SOURCE_SPATIALIZE_SOFT, now.hasPlace);
        alSource3f(m_Name, AL_POSITION, now.place.x, now.place.y, now.place.z);
        alSourcef(m_Name, AL_REFERENCE_DISTANCE, now.minDistance);
        alSourcef(m_Name, AL_MAX_DISTANCE, now.maxDistance);
    }

    const AudioSource* m_Source;  // alive: sources stop when they are disabled
    Ptr<AudioClip> m_Clip;
    ALuint m_Buffer, m_Name = 0;
    State m_State = State::Waiting;
    bool m_IsChosen = true;
    Settings m_Applied;
    double m_SecondsToSilence = 0;
};

struct State {
    bool isForDevice = false;
    ALCdevice* output = nullptr;  // opened for the first sound
    ALCcontext* context = nullptr;
    std::vector<Voice> voices;

    std::vector<float> mixed;
    double owed = 0;  // the part of a sample that the last frame left over
    double sumOfSquares = 0, valuesMixed = 0;
};
State& Now() {
    static State& state = *new State;
    return state;
}

void Close() {
    Speaker::Close();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(Now().context, nullptr));
    alcCloseDevice(Now().output);
}

void Open() {
    State& now = Now();
    const ALCint buffer[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,           ALC_FREQUENCY,   Mixer::kRate,
                             ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,        0};
    now.output = alcLoopbackOpenDeviceSOFT(nullptr);
    if (now.output) now.context = alcCreateContext(now.output, buffer);
    if (!now.context) throw Error("Sound cannot be mixed");
    alcMakeContextCurrent(now.context);
    alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
    std::atexit(&Close);
}

/// Of the loops that have a place only the nearest are mixed, and the others wait. The steps of a crowd would
/// else take every voice that the library has, and leave none for the music.
void ChooseLoops() {
    constexpr float kHeadStart = 0.8f;  // of one that sounds, so that two do not keep changing places
    const Ref<AudioListener> listener = AudioListener::GetCurrent();
    const Vector3 ear = listener ? listener->GetEarPosition() : Vector3();
    static std::vector<std::pair<float, Voice*>> loops;
    loops.clear();
    for (Voice& voice : Now().voices) {
        if (!voice.IsPlacedLoop()) continue;
        const float distance = (voice.GetSource()->GetTransform()->GetPosition() - ear).SquaredLength();
        const bool isHeard = !voice.GetSource()->mute && !std::isnan(distance);
        loops.emplace_back(isHeard ? distance * (voice.IsWaiting() ? 1 : kHeadStart) : INFINITY, &voice);
    }
    const auto waiting = loops.begin() + std::ptrdiff_t(std::min(loops.size(), kMostPlacedLoops));
    std::nth_element(loops.begin(), waiting, loops.end());
    for (auto loop = loops.begin(); loop != loops.end(); ++loop)
        loop->second->SetChosen(loop < waiting);
}

template <class Condition>
void EndVoices(const Condition& ends) {
    std::vector<Voice>& voices = Now().voices;
    for (std::size_t i = voices.size(); i-- > 0;) {
        if (i >= voices.size() || !std::invoke(ends, voices[i])) continue;
        // Its clip may go with it and come back to Forget: by then the list is whole again.
        Voice ended = std::move(voices[i]);
        voices.erase(voices.begin() + std::ptrdiff_t(i));
        ended.Silence();
    }
}

void Mix(float* values, int moments) {
    alcRenderSamplesSOFT(Now().output, values, moments);
}

void MixIntoBuffer(double seconds) {
    State& now = Now();
    now.owed += seconds * Mixer::kRate;
    const auto count = ALCsizei(now.owed);
    now.owed -= count;
    now.mixed.assign(std::size_t(count) * 2, 0);
    now.valuesMixed += count * 2;
    if (now.voices.empty() || count == 0) return;
    Mix(now.mixed.data(), count);
    for (const float value : now.mixed)
        now.sumOfSquares += value * value;
}

}  // namespace

void Mixer::PreferDevice(bool prefers) {
    Now().isForDevice = prefers;
    if (!prefers) Speaker::Close();
}

void Mixer::RunFrame() {
    const double seconds = std::min(Clock::UnscaledStep(), 10.0);
    ChooseLoops();
    for (Voice& voice : Now().voices)
        voice.Step(seconds);
    if (!Now().isForDevice || !Now().context || !Speaker::Keep(&Mix, kRate)) MixIntoBuffer(seconds);
    EndVoices(&Voice::HasEnded);
}

std::span<const float> Mixer::GetLastMixed() {
    return Now().mixed;
}

float Mixer::Listen() {
    const double sum = std::exchange(Now().sumOfSquares, 0), count = std::exchange(Now().valuesMixed, 0);
    return count > 0 ? Clamp01(float(std::sqrt(sum / count))) : 0;
}

void Mixer::Start(const AudioSource& source) {
    if (!Now().context) Open();
    AudioClip& clip = *source.clip;
    if (!clip.m_Buffer) {
        const Samples samples = std::exchange(clip.m_Samples, {});
        if (samples.values.empty()) return;
        alGenBuffers(1, &clip.m_Buffer);
        alBufferData(clip.m_Buffer, samples.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                     samples.values.data(), ALsizei(samples.values.size() * sizeof(std::int16_t)),
                     samples.rate);
    }
    Now().voices.emplace_back(source, clip.m_Buffer);
}

void Mixer::Stop(const AudioSource& source) {
    for (Voice& voice : Now().voices)
        if (voice.GetSource() == &source) voice.Stop();
}

bool Mixer::IsPlaying(const AudioSource& source) {
    return std::ranges::find(Now().voices, &source, &Voice::GetSource) != Now().voices.end();
}

void Mixer::Forget(AudioClip& clip) {
    const ALuint buffer = std::exchange(clip.m_Buffer, 0);
    EndVoices([&](const Voice& voice) { return voice.GetBuffer() == buffer; });
    if (Now().context) alDeleteBuffers(1, &buffer);
}

}  // namespace halcyon
