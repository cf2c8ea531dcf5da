/*
 * Bakes a size curve and a row of colours into the table that particles look up by age.
 */
#include "engine/particles/ParticleLook.h"

#include <algorithm>
#include <cmath>

namespace halcyon {

// With three colours, age 0.25 gives place 0.5, halfway between the first two. At age 1 the upper
// index is held to the last colour.
static Color ColorAt(const std::vector<Color>& colors, float age) {
    if (colors.empty()) return {1, 1, 1, 1};
    const float place = age * float(colors.size() - 1);
    const auto before = std::size_t(place);
    return Lerp(colors[before], colors[std::min(before + 1, colors.size() - 1)], place - float(before));
}

void ParticleLook::Sample(const Curve& size, const std::vector<Color>& colors, Color tint) {
    // Leaving the initial -1 marks the look as sampled.
    m_LargestSize = 0;
    for (std::size_t i = 0; i < kMoments; ++i) {
        const float age = float(i) / float(kMoments - 1);
        m_Moments[i] = {size.GetKeys().empty() ? 1 : size.Evaluate(age), ColorAt(colors, age) * tint};
        m_LargestSize = std::max(m_LargestSize, std::abs(m_Moments[i].size));
    }
}

}  // namespace halcyon
