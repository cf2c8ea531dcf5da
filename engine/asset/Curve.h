#pragma once

#include <vector>

#include "engine/object/Type.h"

namespace halcyon {

struct CurveKey {
    float time = 0, value = 0;
    float inSlope = 0, outSlope = 0;  ///< of the curve before and behind the key
};

/// Outside its keys a curve keeps the value of the first or last one, or goes back and forth.
HALCYON_ENUM(CurveEnds, Clamp, PingPong)

/// A value over time, smooth between its keys. Without keys it is 0. In content a key is [time, value, slope
/// before it, slope behind it].
class Curve {
    HALCYON_PLAIN(Curve)
    Curve() = default;
    /// Keys may come in any order.
    explicit Curve(std::vector<CurveKey> keys, CurveEnds ends = CurveEnds::Clamp);

    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    float Evaluate(float time) const;
    const std::vector<CurveKey>& GetKeys() const { return m_Keys; }

private:
    std::vector<CurveKey> m_Keys;
    CurveEnds m_Ends = CurveEnds::Clamp;
};

}  // namespace halcyon
