#pragma once

#include <cstdint>
#include <utility>

#include "engine/core/Clock.h"

namespace halcyon {

/// So many of a costly thing in each frame; the others wait for the next ones.
class FrameBudget {
public:
    explicit FrameBudget(int most) : m_Most(most) {}

    /// False once the frame has had all of its own.
    bool Take() {
        if (std::exchange(m_Frame, Clock::FrameNumber()) != Clock::FrameNumber()) m_Taken = 0;
        return m_Taken < m_Most && ++m_Taken;
    }

private:
    const int m_Most;
    int m_Taken = 0;
    std::int64_t m_Frame = -1;
};

}  // namespace halcyon
