#include <cstdio>
#include <filesystem>
#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/render/Screen.h"

// The program of all tests. Its first argument may name a folder of the project: then only the tests that
// stand there run, or those that --gtest_filter names.
namespace {

/// A warning or an error fails the test that wrote it. One that asks for it listens with a LogRecorder.
class LogWatch final : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        const std::string unheard = halcyon::LogRecorder().Take();
        if (!unheard.empty()) ADD_FAILURE() << "The test did not ask for these:\n" << unheard;
    }
};

/// Every test meets the same screen and draws, whichever ran before it. --gtest_random_seed gives it others.
class SameStart final : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        halcyon::Random::Shared() = halcyon::Random(std::uint64_t(GTEST_FLAG_GET(random_seed)));
        halcyon::Screen::SetSize(1920, 1080);
    }
};

std::string FilterFor(const std::string& folder) {
    const std::string path = std::filesystem::path(HALCYON_SOURCE) / folder / "";
    std::string filter;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int k = 0; k < suite.total_test_count(); ++k) {
            const testing::TestInfo& test = *suite.GetTestInfo(k);
            if (std::string_view(test.file()).starts_with(path))
                filter += std::string(suite.name()) + "." + test.name() + ":";
        }
    }
    return filter;
}

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    if (count > 1 && GTEST_FLAG_GET(filter) == "*") {
        const std::string filter = FilterFor(arguments[1]);
        if (filter.empty()) return std::fprintf(stderr, "No test stands below %s\n", arguments[1]), 1;
        GTEST_FLAG_SET(filter, filter);
    }

    // The player's own settings and pictures are none of the tests' business.
    const halcyon::TemporaryFolder data;
    halcyon::Folders folders = halcyon::Folders::Get();
    folders.persistentData = folders.pictures = data.path;
    halcyon::Folders::Set(folders);

    testing::UnitTest::GetInstance()->listeners().Append(new LogWatch);
    testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
    return RUN_ALL_TESTS();
}
