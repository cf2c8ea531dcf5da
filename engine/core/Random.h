#pragma once

#include <cstdint>
#include <string>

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

/// 36 characters, lower case with hyphens. It draws nothing from the shared source.
std::string NewGuid();

}  // namespace halcyon
