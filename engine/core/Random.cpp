/*
 * Draws numbers from a 64-bit state that grows by a fixed step each time, so equal seeds give
 * equal sequences. Float and Int scale the upper bits of Next, while NewGuid reads
 * std::random_device.
 */
#include "engine/core/Random.h"

#include <random>

namespace halcyon {

Random& Random::Shared() {
    static Random shared(std::random_device{}());
    return shared;
}

std::uint64_t Random::Next() {  // SplitMix64
    std::uint64_t bits = m_State += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

float Random::Float(float from, float to) {
    // The largest 24-bit draw divided by this is exactly 1, so the upper end can come out.
    constexpr double most = (1 << 24) - 1;
    return static_cast<float>(from + (double(to) - from) * (double(Next() >> 40) / most));
}

int Random::Int(int from, int end) {
    if (from >= end) return from;
    // In 64 bits, as the difference may not fit an int. For a count of 6, a draw of 2^31 gives 6 *
    // 2^31 >> 32 = 3.
    const std::uint64_t count = std::int64_t(end) - from;
    return static_cast<int>(from + std::int64_t((Next() >> 32) * count >> 32));
}

std::string NewGuid() {
    std::random_device source;
    std::string text = "xxxxxxxx-xxxx-4xxx-vxxx-xxxxxxxxxxxx";  // version 4: random
    for (char& letter : text) {
        if (letter == 'x') letter = "0123456789abcdef"[source() % 16];
        if (letter == 'v') letter = "89ab"[source() % 4];
    }
    return text;
}

}  // namespace halcyon
