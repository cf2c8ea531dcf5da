#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

#include "engine/asset/Background.h"
#include "engine/core/Digest.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

/// As when the player quits while stored bundles are checked.
void EndWhileDigestsAreComputed() {
    for (int i = 0; i < 50; ++i)
        RunOnWorker([] {
            for (int k = 0; k < 100; ++k)
                Digest::Of(DigestKind::Md5, std::string(100'000, 'x'));
        });
    Digest::Of(DigestKind::Md5, "main thread");
    std::filesystem::remove_all(Folders::Get().persistentData);  // of this process
    std::exit(0);
}

TEST(Workers, LastLongerThanWhatTheyUse) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // a process that has used nothing yet
    EXPECT_EXIT(EndWhileDigestsAreComputed(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace halcyon
