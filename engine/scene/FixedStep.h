#pragma once

namespace halcyon {

/// Fixed steps last 0.02 s of scaled time; a long frame has several.
constexpr double kFixedStep = 0.02;

}  // namespace halcyon
