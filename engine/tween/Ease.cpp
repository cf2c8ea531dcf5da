/*
 * Turns a share of time into a share of the way along one of many curves. Evaluate settles the
 * ends, the plain cases and unknown numbers first, then splits the enum number into a row of
 * kFamilies and one of three forms built from that row. The rows must therefore stand in the order
 * of the enum's families, with the flash row last.
 */
#include "engine/tween/Ease.h"

#include <cmath>
#include <iterator>
#include <numbers>

namespace halcyon {
namespace {

using Curve = double (*)(double);
constexpr double kPi = std::numbers::pi;

double BounceOut(double t) {  // four arcs, each a quarter as high as the one before
    constexpr double k = 2.75, steepness = k * k;
    if (t < 1 / k) return steepness * t * t;
    if (t < 2 / k) return t -= 1.5 / k, steepness * t * t + 0.75;
    if (t < 2.5 / k) return t -= 2.25 / k, steepness * t * t + 0.9375;
    return t -= 2.625 / k, steepness * t * t + 0.984375;
}

double Flash(double t) {  // 0, 1, 0, 1 in equal steps
    double step = std::fmod(t * 3, 2);
    return step <= 1 ? step : 2 - step;
}

/// The "in" form of each family; the others are the same curve turned about.
constexpr Curve kFamilies[] = {
    [](double t) { return 1 - std::cos(t * kPi / 2); },
    [](double t) { return t * t; },
    [](double t) { return t * t * t; },
    [](double t) { return t * t * t * t; },
    [](double t) { return t * t * t * t * t; },
    [](double t) { return std::exp2(10 * (t - 1)); },
    [](double t) { return 1 - std::sqrt(1 - t * t); },
    [](double t) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075) * 2 * kPi / 0.3); },
    [](double t) { return t * t * (2.70158 * t - 1.70158); },
    [](double t) { return 1 - BounceOut(1 - t); },
    [](double t) { return Flash(t) * t; },
};

}  // namespace

double Evaluate(Ease ease, double t) {
    // The ends are exact whatever the curve: the exponential one alone would give 2^-10, about
    // 0.001, at 0.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    if (ease == Ease::Flash) return Flash(t);
    if (ease < Ease::SineIn || ease > Ease::FlashInOut) return 1 - (1 - t) * (1 - t);
    // CubicOut has index 7, so row 2 and form 1, which gives 1 - (1 - t)^3.
    int index = int(ease) - int(ease > Ease::Flash ? Ease::FlashIn : Ease::SineIn);
    int family = ease > Ease::Flash ? int(std::size(kFamilies)) - 1 : index / 3;
    const Curve in = kFamilies[family];
    switch (index % 3) {
        case 0:
            return in(t);
        case 1:
            return 1 - in(1 - t);
        default:
            // Two half-size copies meet at 0.5: the square at t = 0.25 gives in(0.5) / 2 = 0.125.
            return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
    }
}

}  // namespace halcyon
