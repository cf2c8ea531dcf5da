/*
 * Checks the clock, the random numbers and the hash. The clock is static and shared by the
 * process, so its test compares with the values read at the start and sets the time scale back to
 * 1.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Hash.h"
#include "engine/core/Random.h"

namespace halcyon {
namespace {

TEST(Clock, ScaledAndUnscaledTime) {
    const double time = Clock::Time(), unscaled = Clock::UnscaledTime();
    const auto frame = Clock::FrameNumber();
    Clock::SetTimeScale(2);
    Clock::Advance(0.1);
    EXPECT_DOUBLE_EQ(Clock::Step(), 0.2);
    Clock::Advance(3);  // a long frame
    // At scale 2 the frame of 3 would give 6, but the scaled step is held at 0.5; the unscaled one
    // is not limited.
    EXPECT_DOUBLE_EQ(Clock::Step(), 0.5);
    EXPECT_DOUBLE_EQ(Clock::UnscaledStep(), 3);
    Clock::SetTimeScale(0);
    Clock::Advance(0.1);
    EXPECT_EQ(Clock::Step(), 0);
    Clock::SetTimeScale(1);
    // 0.2 + 0.5 + 0 scaled, and 0.1 + 3 + 0.1 unscaled.
    EXPECT_NEAR(Clock::Time() - time, 0.7, 1e-9);
    EXPECT_NEAR(Clock::UnscaledTime() - unscaled, 3.2, 1e-9);
    EXPECT_EQ(Clock::FrameNumber() - frame, 3);
}

TEST(Random, DrawsWithinTheRangeAndRepeatably) {
    // Equal seeds give equal draws only if both generators are asked for the same kinds in the
    // same order.
    Random random(5), same(5);
    bool first = false, last = false;
    for (int i = 0; i < 1000; ++i) {
        const int whole = random.Int(-2, 3);
        // The upper end is excluded for whole numbers, but allowed for floats below.
        ASSERT_TRUE(whole >= -2 && whole < 3);
        ASSERT_EQ(whole, same.Int(-2, 3));
        first |= whole == -2, last |= whole == 2;
        const float number = random.Float(-0.7f, 0.8f);
        ASSERT_TRUE(number >= -0.7f && number <= 0.8f);
        ASSERT_EQ(number, same.Float(-0.7f, 0.8f));
    }
    EXPECT_TRUE(first && last);
    EXPECT_EQ(random.Int(4, 4), 4);
    // This range spans 4,294,967,294, more than an int can hold.
    EXPECT_EQ(random.Int(-2147483647, 2147483647) == random.Int(-2147483647, 2147483647), false);
}

TEST(Hash, IsThePublishedOne) {
    EXPECT_EQ(StableHash(""), 0xCBF29CE484222325u);
    EXPECT_EQ(StableHash("foobar"), 0x85944171F73967E8u);
}

}  // namespace
}  // namespace halcyon
