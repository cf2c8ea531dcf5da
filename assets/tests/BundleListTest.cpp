#include <gtest/gtest.h>

#include "assets/ABEncryption.h"
#include "assets/XBundleUtils.h"
#include "engine/core/tests/LogRecorder.h"

namespace halcyon {
namespace {

const std::string kDigest = "0123456789abcdef0123456789abcdef";

TEST(BundleList, KeepsWhatCanBeRead) {
    LogRecorder log;
    const BundleDict bundles = XBundleUtils::toBundleDict(
        "any header\r\n  a," + kDigest + ",5,7  \r\nb," + kDigest + ",5,7,origin,0,more\nshort," + kDigest +
        ",5\n" + "size," + kDigest + ",-1,7\ncode," + kDigest +
        ",5,x\nupper,0123456789ABCDEF0123456789abcdef,5,7\n" +
        "path,../../../../../../../../etc/passwd,5,7\na," + kDigest + ",9,9\n\nlast," + kDigest + ",0,0,,1");
    EXPECT_TRUE(
        log.Take().ends_with("Parse BundleList Error,ingore line:short," + kDigest + ",5 and 6 more\n"));
    EXPECT_EQ(XBundleUtils::ToBundleText(bundles), "//***\na," + kDigest + ",5,7,,1\nb," + kDigest +
                                                       ",5,7,origin,0\nlast," + kDigest + ",0,0,,1\n");
    EXPECT_TRUE(XBundleUtils::toBundleDict("").IsEmpty());
}

TEST(BundleFile, OffsetsFollowTheName) {
    EXPECT_EQ(ABEncryption::getOffsetLength(""), 0);
    for (int i = 0; i < 200; ++i) {
        const std::string name = "bundle" + std::to_string(i);
        EXPECT_EQ(ABEncryption::getOffsetBytes(name).size(),
                  std::size_t(ABEncryption::getOffsetLength(name)));
        EXPECT_GE(ABEncryption::getOffsetLength(name), 1);
        EXPECT_LE(ABEncryption::getOffsetLength(name), 19);
    }
}

TEST(BundlePaths, Names) {
    EXPECT_EQ(XBundleUtils::GetBundleName("UI/Icon/Item/a.png", 2), "ui_icon");
    EXPECT_EQ(XBundleUtils::GetFileExt("a.b/C.BUNDLE"), ".bundle");
    EXPECT_EQ(XBundleUtils::GetFileExt("a.b/C"), "");
    EXPECT_EQ(XBundleUtils::GetPathNoExt("UI\\Icon.png"), "UI/Icon");
}

}  // namespace
}  // namespace halcyon
