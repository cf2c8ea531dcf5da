#include "engine/audio/Mixer.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fcntl.h>
#include <optional>
#include <unistd.h>
#include <utility>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostPlacedLoops = 16;

/// What the library is told of a source.
struct Settings {
    bool operator==(const Settings&) const = default;

    float gain, minDistance, maxDistance;
    bool loops, hasPlace;
    Vector3 place;
};

/// A source while it plays. Sources stop when they are disabled, so the owner is alive.
struct Voice {
    const AudioSource* owner;
    Ptr<AudioClip> clip;
    ALuint name, buffer;  // no name: it waits, see ChooseLoops
    std::optional<Settings> applied;
};

struct State {
    bool isChosen = false, prefersDevice = false, hasDevice = false;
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

/// The system's sound libraries write a dozen lines to the terminal for each way that they try in vain.
ALCdevice* OpenDeviceQuietly() {
    const int terminal = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    ALCdevice* device = alcOpenDevice(nullptr);
    dup2(terminal, STDERR_FILENO);
    close(terminal);
    close(nowhere);
    return device;
}

void Close() {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(Now().context, nullptr));
    alcCloseDevice(Now().output);
}

void Open() {
    State& now = Now();
    if (!now.isChosen) Mixer::PreferDevice(false);
    if (now.prefersDevice) now.output = OpenDeviceQuietly();
    now.hasDevice = now.output != nullptr;
    if (now.prefersDevice && !now.hasDevice) Log::Line("No sound device opens; the game is silent.");
    if (!now.hasDevice) now.output = alcLoopbackOpenDeviceSOFT(nullptr);

    const ALCint buffer[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_FREQUENCY,
                             Mixer::kRate,
                             0};
    if (now.output) now.context = alcCreateContext(now.output, now.hasDevice ? nullptr : buffer);
    if (!now.context) throw Error("Sound cannot be mixed");
    alcMakeContextCurrent(now.context);
    alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
    std::atexit(&Close);
}

/// As the library counts: from the listener, who looks along -z.
Vector3 PlaceAsHeard(Vector3 inWorld) {
    Vector3 place = inWorld;
    if (const Ref<AudioListener> listener = AudioListener::GetCurrent()) {
        const Ref<Transform> ear = listener->GetTransform();
        place = ear->InverseTransformDirection(inWorld - ear->GetPosition());
    }
    return {place.x, place.y, -place.z};
}

bool IsPlacedLoop(const Voice& voice) {
    return voice.owner->loop && voice.owner->spatialBlend > 0;
}

void Apply(Voice& voice) {
    if (!voice.name) return;
    const AudioSource& source = *voice.owner;
    const bool hasPlace = source.spatialBlend > 0;
    const Vector3 place = hasPlace ? PlaceAsHeard(source.GetTransform()->GetPosition()) : Vector3{};
    const Settings now{source.mute ? 0 : Clamp01(source.volume),
                       source.minDistance,
                       source.maxDistance,
                       source.loop,
                       hasPlace,
                       place};
    if (std::exchange(voice.applied, now) == now) return;
    alSourcef(voice.name, AL_GAIN, now.gain);
    alSourcei(voice.name, AL_LOOPING, now.loops);
    alSourcei(voice.name, AL_SOURCE_SPATIALIZE_SOFT, hasPlace);
    alSource3f(voice.name, AL_POSITION, place.x, place.y, place.z);
    alSourcef(voice.name, AL_REFERENCE_DISTANCE, now.minDistance);
    alSourcef(voice.name, AL_MAX_DISTANCE, now.maxDistance);
}

void Sound(Voice& voice) {
    alGenSources(1, &voice.name);
    if (!voice.name) return;  // hundreds sound already: one more is not missed
    alSourcei(voice.name, AL_BUFFER, ALint(voice.buffer));
    Apply(voice);
    alSourcePlay(voice.name);
}

void Silence(Voice& voice) {
    if (voice.name && Now().context) alDeleteSources(1, &voice.name);
    voice.name = 0;
    voice.applied.reset();
}

/// Of the loops that have a place only the nearest are mixed, and the others wait. The steps of a crowd would
/// else take every voice that the library has, and leave none for the music.
void ChooseLoops() {
    constexpr float kHeadStart = 0.8f;  // of one that sounds, so that two do not keep changing places
    const Ref<AudioListener> listener = AudioListener::GetCurrent();
    const Vector3 ear = listener ? listener->GetTransform()->GetPosition() : Vector3();
    static std::vector<std::pair<float, Voice*>> loops;
    loops.clear();
    for (Voice& voice : Now().voices) {
        if (!IsPlacedLoop(voice)) continue;
        const float distance = (voice.owner->GetTransform()->GetPosition() - ear).SquaredLength();
        const bool isHeard = !voice.owner->mute && !std::isnan(distance);
        loops.emplace_back(isHeard ? distance * (voice.name ? kHeadStart : 1) : INFINITY, &voice);
    }
    const auto waiting = loops.begin() + std::ptrdiff_t(std::min(loops.size(), kMostPlacedLoops));
    std::nth_element(loops.begin(), waiting, loops.end());
    for (auto loop = waiting; loop != loops.end(); ++loop)
        Silence(*loop->second);
    for (auto loop = loops.begin(); loop != waiting; ++loop)
        if (!loop->second->name) Sound(*loop->second);
}

bool HasEnded(const Voice& voice) {
    if (!voice.name) return !IsPlacedLoop(voice);
    ALint state = AL_STOPPED;
    alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
    return state != AL_PLAYING;
}

template <class Condition>
void EndVoices(const Condition& ends) {
    std::vector<Voice>& voices = Now().voices;
    for (std::size_t i = voices.size(); i-- > 0;) {
        if (i >= voices.size() || !ends(voices[i])) continue;
        // Its clip may go with it and come back to Forget: by then the list is whole again.
        Voice ended = std::move(voices[i]);
        voices.erase(voices.begin() + std::ptrdiff_t(i));
        Silence(ended);
    }
}

void MixIntoBuffer(double seconds) {
    State& now = Now();
    now.owed += seconds * Mixer::kRate;
    const auto count = ALCsizei(now.owed);
    now.owed -= count;
    now.mixed.assign(std::size_t(count) * 2, 0);
    now.valuesMixed += count * 2;
    if (now.voices.empty() || count == 0) return;
    alcRenderSamplesSOFT(now.output, now.mixed.data(), count);
    for (const float value : now.mixed)
        now.sumOfSquares += value * value;
}

}  // namespace

void Mixer::PreferDevice(bool prefers) {
    Now().isChosen = true;
    Now().prefersDevice = prefers;
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (!prefers) setenv("ALSOFT_DRIVERS", "null", 1);  // don't even look for a sound server
}

void Mixer::RunFrame() {
    ChooseLoops();
    for (Voice& voice : Now().voices)
        Apply(voice);
    if (!Now().hasDevice) MixIntoBuffer(std::min(Clock::UnscaledStep(), 10.0));
    EndVoices(&HasEnded);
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

    Voice& voice = Now().voices.emplace_back(Voice{&source, source.clip, 0, clip.m_Buffer});
    if (!IsPlacedLoop(voice)) Sound(voice);
}

void Mixer::Stop(const AudioSource& source) {
    EndVoices([&](const Voice& voice) { return voice.owner == &source; });
}

bool Mixer::IsPlaying(const AudioSource& source) {
    return std::ranges::find(Now().voices, &source, &Voice::owner) != Now().voices.end();
}

void Mixer::Forget(AudioClip& clip) {
    const ALuint buffer = std::exchange(clip.m_Buffer, 0);
    EndVoices([&](const Voice& voice) { return voice.buffer == buffer; });
    if (Now().context) alDeleteBuffers(1, &buffer);
}

}  // namespace halcyon
