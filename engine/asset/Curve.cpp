/*
 * Keeps keys sorted by time, whether they come from content or from code, and joins neighbours
 * with a cubic. Evaluate needs that order for its binary search and takes the first and last key
 * as the ends.
 */
#include "engine/asset/Curve.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

template <>
struct FieldIo<std::vector<CurveKey>> : PlainFieldIo<std::vector<CurveKey>> {
    static void Read(std::vector<CurveKey>& keys, const DataNode& data, FieldReader&) {
        keys.clear();
        data.ForEach(
            [&](std::string_view, const DataNode& key) { ReadNumbers(&keys.emplace_back().time, 4, key); });
        std::ranges::stable_sort(keys, {}, &CurveKey::time);
    }
};

Curve::Curve(std::vector<CurveKey> keys, CurveEnds ends) : m_Keys(std::move(keys)), m_Ends(ends) {
    std::ranges::stable_sort(m_Keys, {}, &CurveKey::time);
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    // Both slopes stay 0, so from 0 to 1 the value a quarter of the way is 0.15625.
    return Curve({{startTime, startValue}, {endTime, endValue}});
}

float Curve::Evaluate(float time) const {
    if (m_Keys.empty()) return 0;
    const float start = m_Keys.front().time, length = m_Keys.back().time - start;
    // With keys from 0 to 2, time 3 gives min(3, 4 - 3) = 1. Keys without length would make it
    // fmod by 0.
    if (m_Ends == CurveEnds::PingPong && length > 0) {
        const float way = std::fmod(std::abs(time - start), 2 * length);
        time = start + std::min(way, 2 * length - way);
    }
    // The first key later than time, so a.time <= time < b.time and span is above 0 even where
    // keys share a time.
    const auto next = std::ranges::upper_bound(m_Keys, time, {}, &CurveKey::time);
    if (next == m_Keys.begin()) return m_Keys.front().value;
    if (next == m_Keys.end()) return m_Keys.back().value;

    // The cubic that has both keys' values and slopes.
    const CurveKey &a = *(next - 1), &b = *next;
    const float span = b.time - a.time, t = (time - a.time) / span, rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * a.value + t * span * a.outSlope) +
           t * t * ((1 + 2 * rest) * b.value - rest * span * b.inSlope);
}

HALCYON_DESCRIBE(Curve) {
    type.Stored("keys", &Curve::m_Keys).Stored("ends", &Curve::m_Ends).Method("Evaluate", &Curve::Evaluate);
}

}  // namespace halcyon
