/*
 * Feeds Take from memory: with a short sound's own values, or with a ring that a worker refills
 * from a long one's file. Decode writes to the ring before it raises m_Decoded, and Take reads up
 * to that count, so the two threads keep to different moments.
 */
#include "engine/audio/SoundStream.h"

#include <algorithm>
#include <limits>

#include "engine/asset/Background.h"

namespace halcyon {

constexpr std::size_t kSecondsAhead = 3;  // frames and workers may be late while a scene loads

SoundStream::SoundStream(std::shared_ptr<const Sound> sound)
    : m_Sound(std::move(sound)),
      m_Values(m_Sound->values.data()),
      m_Room(m_Sound->length),
      m_Decoded(std::numeric_limits<std::size_t>::max()) {
    // A short sound counts as decoded without end, and its room is its length, so Take just goes
    // round it.
    if (m_Sound->file.empty()) return;
    m_Decoded = 0;
    m_Room = kSecondsAhead * std::size_t(m_Sound->rate);
    m_Ring.resize(m_Room * std::size_t(m_Sound->channels));
    m_Values = m_Ring.data();
}

void SoundStream::DecodeAhead() {
    if (m_Ring.empty() || m_IsDecoding) return;
    // At a rate of 44100 the ring has room for 132300 moments, and a job starts once 33075 are
    // free.
    const std::size_t free = m_Room - (m_Decoded - m_Taken);
    if (free < m_Room / 4) return;
    m_IsDecoding = true;
    // The job shares in owning the stream, whose voice may end before the decoding does.
    RunOnWorker([self = shared_from_this(), free] { self->Decode(free); });
}

void SoundStream::Decode(std::size_t moments) {
    const auto channels = std::size_t(m_Sound->channels);
    while (moments > 0) {
        if (!m_Decoder) m_Decoder.emplace(m_Sound->file);
        const std::size_t place = m_Decoded % m_Room, most = std::min(moments, m_Room - place);
        const std::size_t count =
            m_Decoder->Read(std::span(m_Ring).subspan(place * channels, most * channels)) / channels;
        if (count == 0) m_Decoder.reset();  // from the start again
        m_Decoded += count;
        moments -= count;
    }
    m_IsDecoding = false;
}

}  // namespace halcyon
