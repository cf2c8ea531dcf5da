#include "assets/XBundleUtils.h"
#include "assets/store/MD5Helper.h"
#include "assets/tests/UpdateTest.h"
#include "assets/update/VersionConsts.h"
#include "engine/core/Error.h"

namespace halcyon {
namespace {

class BundleStoreTest : public UpdateTest {
protected:
    /// As a download leaves it.
    Ptr<BundleInfo> Store(const std::string& name, const std::string& content) {
        const Ptr<BundleInfo> info = server.Add(name, content);
        Files::Write(StoreFile(info->bundleFileName), content);
        Version().AddPersistFile(info);
        return info;
    }
    static std::string ListOf(const std::vector<Ptr<BundleInfo>>& bundles) {
        BundleDict list;
        for (const Ptr<BundleInfo>& info : bundles)
            list[info->name] = info;
        return XBundleUtils::ToBundleText(list);
    }
    static std::string Names(const std::vector<Ptr<BundleInfo>>& bundles) {
        std::string names;
        for (const Ptr<BundleInfo>& info : bundles)
            names += info->name + " ";
        return names;
    }
};

TEST_F(BundleStoreTest, WhatLiesThereWholeIsStored) {
    const Ptr<BundleInfo> listed = Store("listed", "0123"), cut = Store("cut", "01234"),
                          missing = Store("missing", "x"), former = Store("former", "old");
    Version().SaveBundleList();
    const Ptr<BundleInfo> notListed = Store("not listed", "012345"), damaged = Store("damaged", "0123456");
    Files::Write(StoreFile(cut->bundleFileName), "0123");
    Files::Write(StoreFile(damaged->bundleFileName), "9999999");
    Files::Delete(StoreFile(missing->bundleFileName));
    Files::Write(StoreFile(missing->bundleFileName + ".7.1.part"), "half");
    Files::Write(folder.path + "/settings", "mine");
    Restart();
    Configure(server.Mirrors());
    Version().SetServerBundleConfig(ListOf({listed, cut, missing, notListed, damaged}));
    bool isDone = false;
    Version().TakeOverStoredBundles([&] { isDone = true; });
    RunFramesUntil([&] { return isDone; });
    EXPECT_EQ(Names(Version().CheckUpdateBundleList()), "cut missing damaged ");
    EXPECT_EQ(StoredFiles().size(), (listed->bundleFileName + " 4\n").size() * 2) << StoredFiles();
    EXPECT_TRUE(Files::Exists(folder.path + "/settings"));

    // The list vouches for all of it from now on.
    Version().CompleteDownloadBundle();
    EXPECT_EQ(StoredList(), "listed\nnot listed\n");
}

TEST_F(BundleStoreTest, ComparesTheThreeLists) {
    const auto info = [this](const std::string& name, const std::string& content, int buildCode) {
        return server.Add(name, content, buildCode);
    };
    Restart(ListOf(
        {info("shipped", "s", 1), info("rebuilt", "r", 1), info("changed", "old", 1), info("gone", "g", 1)}));
    EXPECT_EQ(Version().GetBundlePath("changed"),
              folder.path + "/sorrel_bundle/releasebundle/" + MD5Helper::HashString("old") + ".bundle");
    const Ptr<BundleInfo> stored = Store("stored", "t");
    Configure("https://mirror.example,http://other");
    const Ptr<BundleInfo> changed = info("changed", "new", 2);
    changed->isBaseBundle = false;
    Version().SetServerBundleConfig(
        ListOf({info("shipped", "s", 1), info("rebuilt", "r", 2), changed, stored}));
    EXPECT_EQ(Names(Version().CheckUpdateBundleList()), "rebuilt changed ");
    EXPECT_EQ(Names(Version().CheckUpdateBaseBundleList()), "rebuilt ");

    const auto fileOf = [](const std::string& content) {
        return "/" + MD5Helper::HashString(content) + ".bundle";
    };
    EXPECT_EQ(Version().GetBundlePath("rebuilt"), folder.path + "/sorrel_bundle/releasebundle" + fileOf("r"));
    EXPECT_EQ(Version().GetBundlePath("stored"), folder.path + "/Bundle" + fileOf("t"));
    EXPECT_EQ(Version().GetBundlePath("changed"), "https://mirror.example" + fileOf("new"));
    EXPECT_EQ(Version().GetBundlePath("gone"), folder.path + "/sorrel_bundle/releasebundle" + fileOf("g"));
    log.Take();
    EXPECT_EQ(Version().GetBundlePath("never"), std::nullopt);
    EXPECT_NE(log.Take().find("Can not find BundleFile For:never"), std::string::npos);

    // Without a signature, https has to tell whose list it is.
    Configure("http://mirror.example");
    EXPECT_THROW(Version().SetServerBundleConfig(ListOf({stored})), Error);
    EXPECT_EQ(Version().GetServerBundleInfo().Size(), 4u);

    // A mirror that is no web address would name a file of the player's.
    for (const char* mirror : {"/etc", "file:///etc", "ftp://host", ","}) {
        Configure(mirror);
        EXPECT_EQ(Version().GetBundlePath("changed"), std::nullopt) << mirror;
    }
}

TEST_F(BundleStoreTest, CompletionLeavesWhatTheServerHas) {
    const Ptr<BundleInfo> kept = Store("kept", "k"), replaced = Store("replaced", "old"),
                          removed = Store("removed", "r");
    Files::Write(StoreFile("anything.part"), "half");
    Files::MakeFolder(StoreFile("folder"));
    Version().SetServerBundleConfig(ListOf({kept, server.Add("replaced", "new")}));
    Version().CompleteDownloadBundle();
    EXPECT_EQ(StoredList(), "kept\n");
    std::filesystem::remove(StoreFile("folder"));
    EXPECT_EQ(StoredFiles(), kept->bundleFileName + " 1\n");
}

TEST_F(BundleStoreTest, WritesItsListNowAndThen) {
    VersionConsts::BundleSaveThreshold = 10;
    Store("a", "01234");
    Store("b", "56789");
    EXPECT_FALSE(Files::Exists(StoreFile("BundleList.txt")));
    Store("c", "x");
    EXPECT_EQ(StoredList(), "a\nb\nc\n");
    Store("d", "y");
    EXPECT_EQ(StoredList(), "a\nb\nc\n");

    // Where the list cannot be written, what was stored counts all the same.
    Files::Delete(StoreFile("BundleList.txt"));
    Files::MakeFolder(StoreFile("BundleList.txt"));
    log.Take();
    const Ptr<BundleInfo> large = Store("large", "0123456789ab");
    EXPECT_NE(log.Take().find("Cannot write"), std::string::npos);
    Version().SetServerBundleConfig(ListOf({large}));
    EXPECT_EQ(Version().GetBundlePath("large"), StoreFile(large->bundleFileName));
    VersionConsts::BundleSaveThreshold = 31'457'280;
}

}  // namespace
}  // namespace halcyon
