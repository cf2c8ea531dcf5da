/*
 * Checks rotations, matrices, tolerances, angles, damping, noise and colours. Expected values are
 * mostly worked out by hand for simple axes and angles in degrees. Where rounding matters, results
 * are compared within a tolerance; exact comparison is kept for clamped and special cases. Since a
 * quaternion and its negative are the same turn, some checks accept either sign.
 */
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

#include "engine/core/Math.h"

namespace halcyon {
namespace {

constexpr Vector3 kRight{1, 0, 0}, kUp{0, 1, 0}, kForward{0, 0, 1};

// Compares the length of the difference, not each component, and prints the expression that
// failed.
#define EXPECT_NEAR_VECTOR(a, b) EXPECT_LT(((a) - (b)).Length(), 1e-4f) << #a

TEST(Math, EulerAnglesTurnAboutZThenXThenY) {
    const Quaternion yaw = Quaternion::Euler({0, 90, 0});
    EXPECT_NEAR_VECTOR(yaw * kForward, kRight);
    // A yaw of 90 takes forward to right and right to back, so x becomes the old z, 3, and z the
    // old x negated, -1.
    EXPECT_NEAR_VECTOR(yaw * Vector3(1, 2, 3), Vector3(3, 2, -1));
    EXPECT_NEAR_VECTOR(Quaternion::Euler({90, 0, 0}) * kForward, -kUp);
    EXPECT_NEAR_VECTOR(Quaternion::Euler({0, 0, 90}) * kRight, kUp);
    EXPECT_NEAR_VECTOR(Quaternion::Euler({90, 0, 90}) * kRight, kForward);  // z first: right, up, forward
    EXPECT_NEAR_VECTOR(Quaternion::Euler({90, 90, 0}) * kUp, kRight);       // x first: up, forward, right
}

TEST(Math, EulerAnglesReadBack) {
    struct {
        // Angles are read back from 0 up to 360, so what is read can differ from what was written.
        // At x = 90 the other two turn about the same axis: z reads 0 and y takes the difference,
        // 50 - 20 = 30. At -90 it takes the sum, 70. An x of 100 reads as 80 with y and z at 180,
        // which is the same rotation.
        Vector3 written, read;
    } const cases[]{
        {{0, 0, 0}, {0, 0, 0}},        {{10, 20, 30}, {10, 20, 30}}, {{-10, -20, -30}, {350, 340, 330}},
        {{90, 0, 0}, {90, 0, 0}},      {{90, 50, 20}, {90, 30, 0}},  {{-90, 50, 20}, {270, 70, 0}},
        {{100, 0, 0}, {80, 180, 180}}, {{0, 180, 0}, {0, 180, 0}},   {{89.5f, 10, 20}, {89.5f, 10, 20}},
        {{0, 360, 0}, {0, 0, 0}},
    };
    for (const auto& [written, read] : cases) {
        const Vector3 angles = Quaternion::Euler(written).EulerAngles();
        EXPECT_LT((angles - read).Length(), 0.02f)
            << written.x << ' ' << written.y << ' ' << written.z << " reads " << angles.x << ' ' << angles.y
            << ' ' << angles.z;
    }
}

TEST(Math, ShortestTurnOntoADirection) {
    struct {
        Vector3 from, to;
        Quaternion expected;
    } const cases[]{
        {{0, 0, 3}, {0.1f, 0, 0}, Quaternion::AngleAxis(90, kUp)},
        {{2, 0, 0}, {-1, 0, 0}, Quaternion::AngleAxis(180, kUp)},
        {{0, 1, 0}, {0, -5, 0}, Quaternion::AngleAxis(180, kRight)},
        {{0, 0, 0}, {1, 0, 0}, {}},
        {{1, 0, 0}, {0, 0, 0}, {}},
    };
    for (const auto& [from, to, expected] : cases)
        EXPECT_TRUE(Near(Quaternion::FromTo(from, to), expected));

    const Vector3 slanted = Vector3(1, 1, 0).Normalized();
    // Here the axis is left open, and only the arrival is checked.
    EXPECT_NEAR_VECTOR(Quaternion::FromTo(slanted, -slanted) * slanted, -slanted);
}

TEST(Math, LookAlongADirection) {
    const Quaternion slanted = Quaternion::Look({1, 1, 0});
    EXPECT_NEAR_VECTOR(slanted * kForward, Vector3(1, 1, 0).Normalized());
    // Up is tilted only as far as the new forward demands.
    EXPECT_NEAR_VECTOR(slanted * kUp, Vector3(-1, 1, 0).Normalized());
    // Straight down is parallel to up, yet it must give a plain pitch without yaw or roll.
    EXPECT_NEAR_VECTOR(Quaternion::Look({0, -2, 0}).EulerAngles(), Vector3(90, 0, 0));
    EXPECT_NEAR_VECTOR(Quaternion::Look({0, 0, -1}).EulerAngles(), Vector3(0, 180, 0));
    EXPECT_EQ(Quaternion::Look({}), Quaternion());
    for (const Vector3 angles : {Vector3(200, 100, 0), Vector3(10, 190, 0), Vector3(-80, 5, 0)}) {
        const Quaternion rotation = Quaternion::Euler(angles);
        // Passing the rotation's own up brings it back even when it is upside down, as at an x of
        // 200. The absolute value accepts the negated quaternion.
        EXPECT_GT(std::abs(Dot(Quaternion::Look(rotation * kForward, rotation * kUp), rotation)), 0.99999f);
    }
}

TEST(Math, Tolerances) {
    constexpr float smallest = std::numeric_limits<float>::denorm_min();
    // The tolerance grows with the numbers: at a million a difference of 0.5 passes and 2 does
    // not. Around zero it shrinks to a few of the smallest floats.
    EXPECT_TRUE(Near(1'000'000.0f, 1'000'000.5f));
    EXPECT_FALSE(Near(1'000'000.0f, 1'000'002.0f));
    EXPECT_TRUE(Near(0, 7 * smallest));
    EXPECT_FALSE(Near(0, 8 * smallest));
    EXPECT_FALSE(Near(NAN, NAN));

    EXPECT_TRUE(Near(Vector3(5, 0, 0), Vector3(5, 0.000009f, 0)));
    // The difference has a length of about 0.0000102, just over the limit, although neither
    // component alone exceeds 0.00001. Unlike for single floats, the 5 does not widen it.
    EXPECT_FALSE(Near(Vector3(5, 0, 0), Vector3(5, 0.00001f, 0.000002f)));
    // Too short to have a direction, so the result is zero; twice that length is normalized.
    EXPECT_EQ(Vector3(0, 0.00001f, 0).Normalized(), Vector3());
    EXPECT_NEAR_VECTOR(Vector3(0, 0.00002f, 0).Normalized(), kUp);

    const Quaternion turn = Quaternion::AngleAxis(60, kUp);
    // Near compares the components and tells a quaternion from its negative; Angle sees the same
    // turn.
    EXPECT_FALSE(Near(turn, Quaternion{-turn.x, -turn.y, -turn.z, -turn.w}));
    EXPECT_EQ(Angle(turn, Quaternion{-turn.x, -turn.y, -turn.z, -turn.w}), 0);
    // A turn as small as a tenth of a degree counts as none.
    EXPECT_EQ(Angle({}, Quaternion::AngleAxis(0.1f, kUp)), 0);
    EXPECT_NEAR(Angle({}, turn), 60, 1e-3);
}

TEST(Math, Angles) {
    EXPECT_EQ(WrapAngle(-90), 270);
    EXPECT_EQ(WrapAngle(720), 0);
    // Adding 360 would round to 360 itself in a float, which lies outside the range, so the answer
    // has to be 0.
    EXPECT_EQ(WrapAngle(-1e-8f), 0);
    EXPECT_EQ(AngleDifference(350, 10), 20);
    EXPECT_EQ(AngleDifference(10, 350), -20);
    // A half turn is the same both ways and is given as positive.
    EXPECT_EQ(AngleDifference(0, -180), 180);
}

TEST(Math, RotationsMixTheShortestWay) {
    const Quaternion from = Quaternion::Euler({0, 350, 0}), to = Quaternion::Euler({0, 30, 0});
    // From 350 to 30 the short way is 40 degrees through zero: a quarter of it ends at 0, a half
    // at 10.
    EXPECT_NEAR(Slerp(from, to, 0.25f).EulerAngles().y, 0, 0.01);
    EXPECT_NEAR(Lerp(from, to, 0.5f).EulerAngles().y, 10, 0.01);
    EXPECT_TRUE(Near(Slerp(to, to, 0.5f), to));
    // The fraction is limited to 1, so 7 gives the end, with either sign.
    EXPECT_TRUE(Near(Slerp(from, to, 7), to) ||
                Near(Slerp(from, to, 7), Quaternion{-to.x, -to.y, -to.z, -to.w}));
}

TEST(Math, Matrices) {
    const Matrix4 matrix = Matrix4::Compose({1, 2, 3}, Quaternion::Euler({0, 90, 0}), {2, 2, -4}) *
                           Matrix4::Compose({-5, 0, 1}, Quaternion::Euler({30, 20, 10}), {1, 0.5f, 1});
    // Scale comes first, then the turn, then the move: forward becomes (0, 0, 2), then (2, 0, 0),
    // then (3, 2, 3).
    EXPECT_NEAR_VECTOR(Matrix4::Compose({1, 2, 3}, Quaternion::Euler({0, 90, 0}), {2, 2, 2}).Point(kForward),
                       Vector3(3, 2, 3));
    const Vector3 point{3, -7, 11};
    EXPECT_NEAR_VECTOR(matrix.Inverse().Point(matrix.Point(point)), point);
    EXPECT_NEAR_VECTOR(matrix.Inverse().Direction(matrix.Direction(point)), point);
    const Matrix4 lens = Matrix4::Perspective(60, 1.5f, 0.3f, 1000);
    EXPECT_NEAR_VECTOR(lens.Inverse().Point(lens.Point({1, 2, -8})), Vector3(1, 2, -8));
    // The camera looks along negative z, and a point on the near plane gets depth -1.
    EXPECT_NEAR_VECTOR(lens.Point({0, 0, -0.3f}), Vector3(0, 0, -1));

    const Matrix4 flat = Matrix4::Compose({1, 2, 3}, Quaternion::Euler({10, 20, 30}), {1, 1, 0});
    // A scale of 0 cannot be undone. The inverse is then all zeros and maps points to zero instead
    // of NaN.
    EXPECT_EQ(flat.Inverse().m, (decltype(flat.m){}));
    EXPECT_EQ(flat.Inverse().Point({1, 2, 3}), Vector3());
}

TEST(Math, SmoothDampArrivesWithoutOvershoot) {
    // The velocity is carried from call to call, so it must live outside the loop. 200 frames of
    // 0.02 make 4 seconds, many times the smoothing time of 0.3.
    float velocity = 0, value = 0;
    for (int frame = 0; frame < 200; ++frame) {
        const float next = SmoothDamp(value, 10, velocity, 0.3f, 0.02f);
        ASSERT_GE(next, value);
        ASSERT_LE(next, 10);
        value = next;
    }
    EXPECT_NEAR(value, 10, 1e-3);

    velocity = 1000;
    // A step that would pass the target ends exactly on it and stops the motion.
    EXPECT_EQ(SmoothDamp(0, 1, velocity, 0.3f, 0.02f), 1);  // past the target
    EXPECT_EQ(velocity, 0);

    velocity = 3;
    // With no time passed and no smoothing time, value and velocity stay as they are, without a
    // division by zero.
    EXPECT_FLOAT_EQ(SmoothDamp(2, 5, velocity, 0, 0), 2);
    EXPECT_EQ(velocity, 3);

    Vector3 drift;  // limited speed: a long way takes its time
    // At a speed of at most 5, a step of 0.1 cannot cover more than 0.5.
    EXPECT_LT(SmoothDamp(Vector3{}, Vector3{1000, 0, 0}, drift, 0.1f, 0.1f, 5).x, 0.5f);
}

TEST(Math, NoiseIsSmoothAndInRange) {
    // Started at the opposite ends, so the first sample sets both.
    float least = 1, most = 0;
    for (float x = -20; x < 20; x += 0.13f)
        for (float y = -20; y < 20; y += 0.17f) {
            const float value = Noise(x, y);
            least = std::min(least, value), most = std::max(most, value);
            // A shift of a thousandth may change the value by a hundredth at most, which rules out
            // jumps.
            ASSERT_NEAR(value, Noise(x + 1e-3f, y), 0.01);
        }
    EXPECT_GE(least, 0);
    EXPECT_LE(most, 1);
    // Keeps a constant or nearly flat result from passing.
    EXPECT_GT(most - least, 0.6f);
}

TEST(Math, ColoursRound) {
    // 0.5 * 255 = 127.5 rounds up to 128, while 2 and -1 are clamped to 255 and 0.
    EXPECT_EQ(Color32(Color{0.5f, 2, -1, 1}), Color32(128, 255, 0, 255));
    // Going through floats and back must return the same bytes.
    EXPECT_EQ(Color32(Color(Color32(1, 77, 200, 254))), Color32(1, 77, 200, 254));
}

}  // namespace
}  // namespace halcyon
