#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Random.h"

// The start of every test program.
namespace {

/// A warning or an error fails the test that wrote it. One that asks for it listens with a LogRecorder.
class LogWatch final : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { m_Before = halcyon::Log::CountUnheard(); }
    void OnTestEnd(const testing::TestInfo&) override {
        if (const int count = halcyon::Log::CountUnheard() - m_Before)
            ADD_FAILURE() << count << " warnings or errors that the test did not ask for; see above";
    }

    int m_Before = 0;
};

/// Every test meets the same draws, whichever ran before it. --gtest_random_seed gives it others.
class FixedChance final : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        halcyon::Random::Shared() = halcyon::Random(std::uint64_t(GTEST_FLAG_GET(random_seed)));
    }
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new LogWatch);
    testing::UnitTest::GetInstance()->listeners().Append(new FixedChance);
    return RUN_ALL_TESTS();
}
