#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/MemoryFile.h"

struct sf_private_tag;  // of the library that decodes

namespace halcyon {

/// One or two channels, interleaved; a "moment" is one value of each. Short sounds are held decoded, long
/// ones as their file, which is decoded while it plays.
struct Sound {
    int channels = 1, rate = 44100;
    std::size_t length = 0;            ///< in moments
    std::vector<std::int16_t> values;  ///< of a short one
    std::string file;                  ///< of a long one
};

/// Reads an mp3 file, on any thread. Throws an Error for anything else and for a file without sound.
std::shared_ptr<const Sound> ReadSound(std::string_view file);

/// Decodes an mp3 file piece by piece, always to the same values.
class SoundDecoder {
public:
    explicit SoundDecoder(std::string_view file);  ///< which must outlive it
    SoundDecoder(const SoundDecoder&) = delete;
    SoundDecoder& operator=(const SoundDecoder&) = delete;

    int GetChannels() const { return m_Channels; }
    int GetRate() const { return m_Rate; }
    /// Answers how many values there were: none at the end.
    std::size_t Read(std::span<std::int16_t> values);

private:
    MemoryFile m_Bytes;
    std::unique_ptr<sf_private_tag, int (*)(sf_private_tag*)> m_File;
    int m_Channels = 0, m_Rate = 0;

    static constexpr std::size_t kPiece = 4096;
    std::array<std::int16_t, kPiece> m_Piece;
    std::span<const std::int16_t> m_Rest;  // of the piece
};

}  // namespace halcyon
