#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"

namespace halcyon {

/// Sound in memory, one or two channels interleaved.
struct Samples {
    int channels = 1, rate = 44100;
    std::vector<std::int16_t> values;
};

/// Reads an mp3 file, on any thread. Throws an Error for anything else and for a file without sound.
Samples DecodeSound(std::string_view file);

/// A piece of music or a sound, for an AudioSource to play.
class AudioClip : public Asset {
    HALCYON_CLASS(AudioClip, Asset)
public:
    AudioClip() = default;
    explicit AudioClip(Samples samples);

    float GetLength() const { return m_Length; }  ///< in seconds

private:
    friend class Mixer;
    void FreeResources() override;

    Samples m_Samples;      // until it is first played
    unsigned m_Buffer = 0;  // the mixer's from then on
    float m_Length = 0;
};

}  // namespace halcyon
