#pragma once

#include <array>
#include <vector>

#include "engine/asset/Curve.h"
#include "engine/core/Math.h"

namespace halcyon {

/// Size and colour over a particle's life, sampled once so that thousands can look them up.
class ParticleLook {
public:
    /// An empty curve is 1, and no colours are white. The colours are spread evenly over the life.
    void Sample(const Curve& size, const std::vector<Color>& colors, Color tint);
    bool IsSampled() const { return m_LargestSize >= 0; }

    struct Moment {
        float size;
        Color32 color;
    };
    const Moment& At(float age) const { return m_Moments[std::size_t(age * kMoments)]; }  ///< age in [0, 1)
    float GetLargestSize() const { return m_LargestSize; }

private:
    static constexpr std::size_t kMoments = 128;
    std::array<Moment, kMoments> m_Moments;
    float m_LargestSize = -1;
};

}  // namespace halcyon
