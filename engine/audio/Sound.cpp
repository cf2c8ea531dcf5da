#include "engine/audio/Sound.h"

#include <algorithm>
#include <sndfile.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

constexpr std::size_t kMostHeld = 1 << 18;  // values: half a megabyte, as much as playing a file takes

MemoryFile& FileOf(void* file) {
    return *static_cast<MemoryFile*>(file);
}

/// Begins with a tag or with a frame. The library would also try some thirty other formats.
bool LooksLikeMp3(std::string_view file) {
    return file.starts_with("ID3") ||
           (file.size() > 1 && std::uint8_t(file[0]) == 0xFF && std::uint8_t(file[1]) >= 0xE0);
}

}  // namespace

SoundDecoder::SoundDecoder(std::string_view file) : m_Bytes(file), m_File(nullptr, &sf_close) {
    SF_VIRTUAL_IO reading{
        .get_filelen = [](void* from) -> sf_count_t { return FileOf(from).Size(); },
        .seek = [](sf_count_t by, int origin, void* in) -> sf_count_t { return FileOf(in).Seek(by, origin); },
        .read = [](void* to, sf_count_t size, void* from) -> sf_count_t {
            return FileOf(from).Read(to, size);
        },
        .tell = [](void* in) -> sf_count_t { return FileOf(in).Seek(0, SEEK_CUR); }};
    SF_INFO info{};
    if (LooksLikeMp3(file)) m_File.reset(sf_open_virtual(&reading, SFM_READ, &info, &m_Bytes));
    if (!m_File || info.channels > 2) throw Error("this is no mp3 sound");
    m_Channels = info.channels, m_Rate = info.samplerate;
}

std::size_t SoundDecoder::Read(std::span<std::int16_t> values) {
    if (m_Rest.empty()) {
        // Always as much at once: of a damaged place, other pieces would keep more or less.
        float piece[kPiece];
        const auto count = std::size_t(std::max<sf_count_t>(0, sf_read_float(m_File.get(), piece, kPiece)));
        // Loud sounds decode to beyond ±1, and must not wrap round.
        std::transform(piece, piece + count, m_Piece.begin(), [](float value) {
            return std::int16_t(std::max(-1.0f, std::min(1.0f, value)) * 32767);
        });
        m_Rest = std::span(m_Piece).first(count);
    }
    const std::size_t count = std::min(values.size(), m_Rest.size());
    std::ranges::copy(m_Rest.first(count), values.begin());
    m_Rest = m_Rest.subspan(count);
    return count;
}

std::shared_ptr<const Sound> ReadSound(std::string_view file) {
    SoundDecoder decoder(file);
    const auto sound = std::make_shared<Sound>();
    sound->channels = decoder.GetChannels(), sound->rate = decoder.GetRate();

    std::size_t size = 0;  // that in the header is not trusted
    std::vector<std::int16_t> values;
    std::int16_t piece[4096];
    while (const std::size_t count = decoder.Read(piece)) {
        size += count;
        if (size <= kMostHeld) values.insert(values.end(), piece, piece + count);
    }
    if (size == 0) throw Error("the sound is empty");
    sound->length = size / std::size_t(sound->channels);
    if (size <= kMostHeld)
        sound->values.assign(values.begin(), values.end());
    else
        sound->file = file;
    return sound;
}

}  // namespace halcyon
