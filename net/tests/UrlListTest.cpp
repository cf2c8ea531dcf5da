/*
 * Tests UrlList, which steps round a list of addresses separated by commas, and the signing
 * helpers of PlatformUtil. The list tests cover order, hosts and wrong input; the signing test
 * works on static settings that all tests in the process share.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "framework/constants/VersionConfig.h"
#include "net/PlatformUtil.h"
#include "net/UrlList.h"

namespace halcyon {
namespace {

TEST(UrlList, GoesRound) {
    // Empty entries between, before and after the commas must be skipped.
    UrlList list(",a:1,,b:2,c:3,", "Test");
    std::string visited;
    // The step also runs after the fourth visit, so the list stands at b:2 afterwards.
    for (int i = 0; i < 4; ++i, list.NextURL())
        visited += list.GetCurrentURL() + (list.IsLastUrl() ? "! " : " ");
    EXPECT_EQ(visited, "a:1 b:2 c:3! a:1 ");
    EXPECT_EQ(list.GetCurrentHost()->ToString(), "b:2");
    list.AddPath("/x");
    EXPECT_EQ(list.GetCurrentURL(), "b:2/x");

    // The hosts stay those of the first question.
    list.SetUrlList("d:4");
    // The new list begins at its first place, and the first of the hosts built earlier is a:1.
    EXPECT_EQ(list.GetCurrentHost()->ToString(), "a:1");
    // A host needs a port, and the port must be a number.
    EXPECT_THROW(UrlList("nowhere").GetCurrentHost(), Error);
    EXPECT_THROW(UrlList("a:b").GetCurrentHost(), Error);
}

TEST(UrlList, SaysWhatIsWrong) {
    LogRecorder log;
    UrlList list("a", "Test");
    list.SetUrlList("");
    EXPECT_EQ(list.GetCurrentURL(), "a");
    EXPECT_NE(log.Take().find("Test:UrlList IsEmpty"), std::string::npos);
    // Unlike the empty text, which leaves the old list in place, this one is taken over and leaves
    // no address to step through.
    list.SetUrlList(",,");
    EXPECT_NE(log.Take().find("Test:UrlList 非法"), std::string::npos);
    list.NextURL();
    EXPECT_TRUE(list.GetCurrentURL().empty() && !list.HasURL() && !list.GetCurrentHost());
    EXPECT_EQ(list.GetOriginURL(), ",,");
}

TEST(PlatformUtil, Signs) {
    VersionConfig::PlatformSignKey = "c";
    // The key is joined to the content with "&" before hashing.
    EXPECT_EQ(PlatformUtil::GetSignature("ab"), PlatformUtil::ComputeSha256Hash("ab&c"));
    EXPECT_EQ(PlatformUtil::ComputeSha256Hash("abc"),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    VersionConfig::PlatformNeedSign = false;
    EXPECT_EQ(PlatformUtil::GetSignature("ab"), "");
    // Switched on again, since tests that run later would otherwise get empty signatures.
    VersionConfig::PlatformNeedSign = true;
}

}  // namespace
}  // namespace halcyon
