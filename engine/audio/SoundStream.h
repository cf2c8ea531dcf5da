#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "engine/audio/Sound.h"

namespace halcyon {

/// A moment of sound, or how loud one is in each ear.
struct Stereo {
    float left = 0, right = 0;
    bool operator==(const Stereo&) const = default;
};

/// The moments of a sound, from its start to its end, again and again. Whoever takes them never waits:
/// workers decode a long sound some seconds ahead.
///
/// All calls are made under one lock.
class SoundStream : public std::enable_shared_from_this<SoundStream> {
public:
    explicit SoundStream(std::shared_ptr<const Sound> sound);

    /// Call it before taking some.
    void DecodeAhead();

    /// Nothing while it has not been decoded so far.
    std::optional<Stereo> Take() {
        if (m_Taken == m_Decoded) return {};
        ++m_Taken;
        if (m_Place == m_Room) m_Place = 0;
        if (IsAtEnd()) m_Passed = 0;
        ++m_Passed;
        const int channels = m_Sound->channels;
        const std::int16_t* const moment = m_Values + m_Place++ * std::size_t(channels);
        constexpr float kUnit = 1.0f / 32767;
        return Stereo{float(moment[0]) * kUnit, float(moment[channels - 1]) * kUnit};
    }
    /// The last moment has been taken, and the first one would be next.
    bool IsAtEnd() const { return m_Passed == m_Sound->length; }

private:
    void Decode(std::size_t moments);

    const std::shared_ptr<const Sound> m_Sound;
    std::vector<std::int16_t> m_Ring;       // of a long one
    const std::int16_t* m_Values;           // the ring, or the whole of a short one
    std::size_t m_Room, m_Place = 0;        // of those, in moments
    std::size_t m_Taken = 0, m_Passed = 0;  // since it began; since the sound's start

    // Shared with the worker that decodes
    std::atomic<std::size_t> m_Decoded;
    std::atomic<bool> m_IsDecoding = false;
    std::optional<SoundDecoder> m_Decoder;
};

}  // namespace halcyon
