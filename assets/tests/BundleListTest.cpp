#include <gtest/gtest.h>

#include "assets/ABEncryption.h"
#include "assets/ListSignature.h"
#include "assets/XBundleUtils.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/core/tests/LogRecorder.h"
#include "sample/server/listener/KeyPair.h"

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

TEST(BundleList, TellsWhoHasMadeIt) {
    const KeyPair ours, others;
    const std::string text = "//***\na," + kDigest + ",5,7,,1\nb," + kDigest + ",5,7,,1\n";
    const std::string list = SignList(text, "7", ours.privateKey);
    EXPECT_EQ(XBundleUtils::ToBundleText(XBundleUtils::toBundleDict(list)), text);
    const struct {
        const char* name;
        std::string list, version;
        bool isOurs = false;
    } cases[] = {
        {"as it was signed", list, "7", true},
        {"of another version", list, "8"},
        {"with a changed line", Text::Replace(list, ",5,7", ",6,7"), "7"},
        {"cut off between two lines", list.substr(0, list.rfind('b')), "7"},
        {"without any line", list.substr(0, list.find('\n')), "7"},
        {"signed by others", SignList(text, "7", others.privateKey), "7"},
        {"not signed", text, "7"},
        {"empty", "", ""},
    };
    for (const auto& [name, list, version, isOurs] : cases)
        EXPECT_EQ(IsListSigned(list, version, ours.publicKey), isOurs) << name;
    EXPECT_THROW(IsListSigned(list, "7", "no key"), Error);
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
