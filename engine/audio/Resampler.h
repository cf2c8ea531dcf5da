#pragma once

#include <array>
#include <cstddef>

#include "engine/audio/SoundStream.h"

namespace halcyon {

/// Tells what a sound is between two of its moments, from those around them. A straight line from one to the
/// next would add tones of its own.
class Resampler {
public:
    void Add(Stereo moment);
    /// From a moment in the middle, 0, towards the one after it, 1.
    Stereo Read(float phase) const;

private:
    static constexpr std::size_t kWidth = 16;
    static const std::array<float, kWidth>& WeightsAt(float phase);

    std::array<Stereo, 2 * kWidth> m_Moments{};  // each twice, so that the last ones lie in a row
    std::size_t m_First = 0;
};

}  // namespace halcyon
