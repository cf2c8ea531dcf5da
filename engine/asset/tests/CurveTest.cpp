/*
 * Checks an empty curve, an ease, a straight line and one that goes to and fro, at times within,
 * on and beyond their keys.
 */
#include <gtest/gtest.h>

#include "engine/asset/Curve.h"

namespace halcyon {
namespace {

TEST(Curve, Evaluate) {
    const Curve ease = Curve::EaseInOut(1, 10, 3, 20);
    // The keys of line come out of order. pingPong takes 4 to go there and back, so 4.5 reads as
    // 0.5.
    const Curve line({{1, 2, 1, 1}, {0, 1, 1, 1}}),
        pingPong({{0, 0, 1, 1}, {2, 2, 1, 1}}, CurveEnds::PingPong);
    const struct {
        const Curve& curve;
        float time, value;
    } cases[] = {
        {Curve(), 5, 0},        {ease, 0, 10},           {ease, 1, 10},          {ease, 1.5f, 11.5625f},
        {ease, 2, 15},          {ease, 9, 20},           {line, 0.25f, 1.25f},   {line, -1, 1},
        {pingPong, 2.5f, 1.5f}, {pingPong, -0.5f, 0.5f}, {pingPong, 4.5f, 0.5f},
    };
    for (const auto& [curve, time, value] : cases)
        EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
}

}  // namespace
}  // namespace halcyon
