#include "engine/audio/AudioClip.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <sndfile.h>

#include "engine/audio/Mixer.h"
#include "engine/core/Error.h"
#include "engine/core/MemoryFile.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostValues = std::size_t(1) << 27;  // some twenty minutes of stereo

MemoryFile& FileOf(void* file) {
    return *static_cast<MemoryFile*>(file);
}

/// Begins with a tag or with a frame. The library would also try some thirty other formats.
bool LooksLikeMp3(std::string_view file) {
    return file.starts_with("ID3") ||
           (file.size() > 1 && std::uint8_t(file[0]) == 0xFF && std::uint8_t(file[1]) >= 0xE0);
}

}  // namespace

Samples DecodeSound(std::string_view file) {
    SF_VIRTUAL_IO reading{
        .get_filelen = [](void* from) -> sf_count_t { return FileOf(from).Size(); },
        .seek = [](sf_count_t by, int origin, void* in) -> sf_count_t { return FileOf(in).Seek(by, origin); },
        .read = [](void* to, sf_count_t size, void* from) -> sf_count_t {
            return FileOf(from).Read(to, size);
        },
        .tell = [](void* in) -> sf_count_t { return FileOf(in).Seek(0, SEEK_CUR); }};
    MemoryFile memory(file);
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(
        LooksLikeMp3(file) ? sf_open_virtual(&reading, SFM_READ, &info, &memory) : nullptr, &sf_close);
    if (!sound || info.channels > 2) throw Error("this is no mp3 sound");

    // The length in the header is not trusted. Loud sounds decode to beyond ±1, and must not wrap round.
    Samples samples{info.channels, info.samplerate};
    float piece[4096];
    while (const sf_count_t count = std::max<sf_count_t>(0, sf_read_float(sound.get(), piece, 4096))) {
        if (samples.values.size() > kMostValues) throw Error("the sound is too long");
        for (sf_count_t i = 0; i < count; ++i)
            samples.values.push_back(std::int16_t(std::max(-1.0f, std::min(1.0f, piece[i])) * 32767));
    }
    if (samples.values.empty()) throw Error("the sound is empty");
    return samples;
}

AudioClip::AudioClip(Samples samples)
    : m_Samples(std::move(samples)),
      m_Length(float(m_Samples.values.size()) / float(m_Samples.channels * m_Samples.rate)) {}

void AudioClip::FreeResources() {
    if (m_Buffer) Mixer::Forget(*this);
    m_Samples = {};
    m_Length = 0;
}

HALCYON_DESCRIBE(AudioClip) {
    type.Property("length", &AudioClip::GetLength);
}

}  // namespace halcyon
