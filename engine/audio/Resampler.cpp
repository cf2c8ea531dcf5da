/*
 * Keeps the last 16 moments in a ring and reads between the middle two, as a sum of all 16
 * weighted by a table that is built once.
 */
#include "engine/audio/Resampler.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace halcyon {

void Resampler::Add(Stereo moment) {
    m_Moments[m_First] = m_Moments[m_First + kWidth] = moment;
    // The next place to write is also that of the oldest moment, so Read begins there.
    m_First = (m_First + 1) % kWidth;
}

Stereo Resampler::Read(float phase) const {
    const Stereo* const moments = &m_Moments[m_First];
    if (phase == 0) return moments[kWidth / 2 - 1];
    const auto& weights = WeightsAt(phase);
    Stereo sum;
    for (std::size_t i = 0; i < kWidth; ++i) {
        sum.left += weights[i] * moments[i].left;
        sum.right += weights[i] * moments[i].right;
    }
    return sum;
}

/// A wave sin(x) / x around the place that is read, which fades to both sides.
const std::array<float, Resampler::kWidth>& Resampler::WeightsAt(float phase) {
    constexpr std::size_t kPhases = 512;
    static const auto table = [] {
        std::vector<std::array<float, kWidth>> rows(kPhases);
        // Row 0 is left out, for at its middle x is 0 and sin(x) / x is no number.
        for (std::size_t row = 1; row < kPhases; ++row)
            for (std::size_t i = 0; i < kWidth; ++i) {
                const double x = std::numbers::pi * (double(i) - (kWidth / 2 - 1) - double(row) / kPhases);
                rows[row][i] = float(std::sin(x) / x * (0.5 + 0.5 * std::cos(x / (kWidth / 2))));
            }
        rows[0][kWidth / 2 - 1] = 1;
        return rows;
    }();
    // phase must stay below 1: 0.5 takes row 256, but 1 would be row 512, past the last.
    return table[std::size_t(phase * kPhases)];
}

}  // namespace halcyon
