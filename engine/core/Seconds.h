#pragma once

namespace halcyon {

/// A delay or a duration as timers and tweens take it: from 0 to some thirty years, so that sums of them stay
/// numbers. What is no number counts as 0.
constexpr double SoundSeconds(double seconds) {
    constexpr double kLongest = 1e9;
    return seconds > kLongest ? kLongest : seconds > 0 ? seconds : 0;
}

/// How many turns something that repeats makes up for in one frame; older ones are left out.
constexpr int kMostCatchUps = 256;

}  // namespace halcyon
