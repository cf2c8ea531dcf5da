#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <span>
#include <utility>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Resampler.h"
#include "engine/audio/SoundStream.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostPlacedLoops = 16;

/// How loud a source is in each ear.
Stereo HeardFrom(const AudioSource& source, int channels) {
    const float volume = source.mute ? 0 : Clamp01(source.volume);
    if (source.spatialBlend <= 0 && channels == 2) return {volume, volume};
    float side = 0, nearness = 1;  // from -1, left, to 1
    if (source.spatialBlend > 0) {
        Vector3 place = source.OwnTransform().GetPosition();
        if (const Ref<AudioListener> listener = AudioListener::GetCurrent())
            place = listener->GetTransform()->InverseTransformDirection(place - listener->GetEarPosition());
        const float distance = place.Length();
        if (distance > 0) side = std::clamp(place.x / distance, -1.0f, 1.0f);
        nearness = source.minDistance / std::max(source.minDistance, std::min(distance, source.maxDistance));
    }
    const Stereo heard{volume * nearness * std::sqrt((1 - side) / 2),
                       volume * nearness * std::sqrt((1 + side) / 2)};
    return heard.left + heard.right >= 0 ? heard : Stereo();  // no number, as its place is none
}

/// The sound of a source, from its start until nothing of it is heard any more.
class Voice {
public:
    explicit Voice(const AudioSource& source) : m_Source(&source), m_Clip(source.clip) {}

    const AudioSource* GetSource() const { return m_Source; }  ///< none once that has stopped it
    bool IsPlacedLoop() const { return m_Source && m_Source->loop && m_Source->spatialBlend > 0; }
    bool IsChosen() const { return m_IsChosen; }
    void SetChosen(bool isChosen) { m_IsChosen = isChosen; }
    void Stop() { m_Source = nullptr; }

    /// Takes over what its source asks for.
    void Step() {
        if (!m_Clip) Stop();                     // it has been unloaded
        if (m_Source) m_Loops = m_Source->loop;  // while it fades out it goes on as before
        m_IsWanted = m_Source && (m_IsChosen || (m_Loops && !IsPlacedLoop()));  // only placed ones wait
        m_Wanted = {};
        if (!m_IsWanted) return;
        const std::shared_ptr<const Sound>& sound = m_Clip->GetSound();
        m_Wanted = HeardFrom(*m_Source, sound->channels);
        m_HasPlace = m_Source->spatialBlend > 0;
        if (!m_Stream) {
            m_Stream = std::make_shared<SoundStream>(sound);
            m_Pace = float(sound->rate) / float(Mixer::kRate);
            m_Loudness = m_Wanted;
        }
    }

    bool HasEnded() const {
        const bool waits = m_Source && m_Loops;
        return m_IsOver || (!m_IsWanted && !waits && m_Loudness == Stereo());
    }

    /// Adds its sound.
    void Mix(std::span<float> values) {
        if (m_Stream) m_Stream->DecodeAhead();  // here, for it plays on while frames are late
        for (std::size_t i = 0; i < values.size(); i += 2) {
            if (!m_IsWanted && m_Loudness == Stereo()) return;
            for (; m_Phase >= 1; --m_Phase)
                if (!Advance()) return;
            const Stereo now = m_Resampler.Read(m_Phase);
            values[i] += m_Loudness.left * now.left;
            values[i + 1] += m_Loudness.right * now.right;
            m_Phase += m_Pace;
            Glide(m_Loudness.left, m_Wanted.left);
            Glide(m_Loudness.right, m_Wanted.right);
        }
    }

private:
    /// A jump would click.
    static void Glide(float& loudness, float wanted) {
        constexpr float kStep = 100.0f / Mixer::kRate;  // the whole way in a hundredth of a second
        loudness += std::clamp(wanted - loudness, -kStep, kStep);
    }

    bool Advance() {
        m_IsOver = m_Stream->IsAtEnd() && !m_Loops;
        std::optional<Stereo> next = m_IsOver ? std::nullopt : m_Stream->Take();
        if (!next) {
            m_Loudness = {};  // where the decoding is behind, it fades in again
            return false;
        }
        if (m_HasPlace) next->left = next->right = (next->left + next->right) / 2;
        m_Resampler.Add(*next);
        return true;
    }

    const AudioSource* m_Source;  // alive: sources stop when they are disabled
    Ptr<AudioClip> m_Clip;
    bool m_IsChosen = true;

    // For the mixing
    std::shared_ptr<SoundStream> m_Stream;  // from when it is first wanted
    bool m_IsWanted = false, m_Loops = false, m_HasPlace = false, m_IsOver = false;
    Stereo m_Wanted, m_Loudness;
    Resampler m_Resampler;
    float m_Phase = 1, m_Pace = 1;  // how far it is to the clip's next moment, and gets with each one mixed
};

struct State {
    bool isForDevice = false, hasPlayed = false;
    std::vector<Voice> voices;
    std::mutex mutex;  // the device has them mixed on a thread of its own
    float limit = 1;

    std::vector<float> mixed;
    double owed = 0;  // the part of a moment that the last frame left over
    double sumOfSquares = 0, valuesMixed = 0;
};
State& Now() {
    static State& state = *new State;
    return state;
}

/// Of the loops that have a place only the nearest are mixed, and the others wait: a crowd has hundreds of
/// steps, of which nobody hears more than a few.
void ChooseLoops() {
    constexpr float kHeadStart = 0.8f;  // of one that sounds, so that two do not keep changing places
    const Ref<AudioListener> listener = AudioListener::GetCurrent();
    const Vector3 ear = listener ? listener->GetEarPosition() : Vector3();
    static std::vector<std::pair<float, Voice*>> loops;
    loops.clear();
    for (Voice& voice : Now().voices) {
        if (!voice.IsPlacedLoop()) continue;
        const float distance = (voice.GetSource()->OwnTransform().GetPosition() - ear).SquaredLength();
        const bool isHeard = !voice.GetSource()->mute && !std::isnan(distance);
        loops.emplace_back(isHeard ? distance * (voice.IsChosen() ? kHeadStart : 1) : INFINITY, &voice);
    }
    const auto waiting = loops.begin() + std::ptrdiff_t(std::min(loops.size(), kMostPlacedLoops));
    std::nth_element(loops.begin(), waiting, loops.end());
    for (auto loop = loops.begin(); loop != loops.end(); ++loop)
        loop->second->SetChosen(loop < waiting);
}

/// Turns down at once what is louder than a device can play, and slowly up again.
void Limit(std::span<float> values) {
    constexpr float kRise = 2.0f / Mixer::kRate;
    float& limit = Now().limit;
    for (std::size_t i = 0; i < values.size(); i += 2) {
        const float loudest = std::max(std::abs(values[i]), std::abs(values[i + 1]));
        limit += (1 - limit) * kRise;
        if (loudest * limit > 1) limit = 1 / loudest;
        values[i] *= limit;
        values[i + 1] *= limit;
    }
}

void Mix(float* to, int moments) {
    const std::span values(to, std::size_t(moments) * 2);
    std::ranges::fill(values, 0.0f);
    const std::lock_guard lock(Now().mutex);
    for (Voice& voice : Now().voices)
        voice.Mix(values);
    Limit(values);
}

void MixIntoBuffer() {
    State& now = Now();
    now.owed += std::min(Clock::UnscaledStep(), 10.0) * Mixer::kRate;
    const int count = int(now.owed);
    now.owed -= count;
    now.mixed.resize(std::size_t(count) * 2);
    Mix(now.mixed.data(), count);
    now.valuesMixed += count * 2;
    for (const float value : now.mixed)
        now.sumOfSquares += value * value;
}

}  // namespace

void Mixer::PreferDevice(bool prefers) {
    Now().isForDevice = prefers;
    if (!prefers) Speaker::Close();
}

void Mixer::RunFrame() {
    State& now = Now();
    if (now.isForDevice && !now.hasPlayed) return;  // the device opens for the first sound
    ChooseLoops();
    {
        const std::lock_guard lock(now.mutex);
        for (Voice& voice : now.voices)
            voice.Step();
    }
    if (!now.isForDevice || !Speaker::Keep(&Mix, kRate)) MixIntoBuffer();
    const std::lock_guard lock(now.mutex);
    std::erase_if(now.voices, [](const Voice& voice) { return voice.HasEnded(); });
}

std::span<const float> Mixer::GetLastMixed() {
    return Now().mixed;
}

float Mixer::Listen() {
    const double sum = std::exchange(Now().sumOfSquares, 0), count = std::exchange(Now().valuesMixed, 0);
    return count > 0 ? Clamp01(float(std::sqrt(sum / count))) : 0;
}

void Mixer::Start(const AudioSource& source) {
    if (!source.clip->GetSound()) return;
    Now().hasPlayed = true;
    const std::lock_guard lock(Now().mutex);
    Now().voices.emplace_back(source);
}

void Mixer::Stop(const AudioSource& source) {
    for (Voice& voice : Now().voices)
        if (voice.GetSource() == &source) voice.Stop();
}

bool Mixer::IsPlaying(const AudioSource& source) {
    return std::ranges::find(Now().voices, &source, &Voice::GetSource) != Now().voices.end();
}

}  // namespace halcyon
