#pragma once

#include <cstdint>

namespace halcyon {

/// A source of random numbers. The game draws from `Random::Shared()`; a test makes the game's draws
/// repeatable with `Random::Shared() = Random(seed)`.
class Random {
public:
    explicit Random(std::uint64_t seed) : m_State(seed) {}
    static Random& Shared();

    float Float(float from, float to);  ///< both ends included
    int Int(int from, int end);         ///< `end` excluded; an empty range gives `from`

private:
    std::uint64_t Next();
    std::uint64_t m_State;
};

}  // namespace halcyon
