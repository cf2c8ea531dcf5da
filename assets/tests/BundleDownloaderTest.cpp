#include "assets/XBundleUtils.h"
#include "assets/download/BundleDownloader.h"
#include "assets/store/MD5Helper.h"
#include "assets/tests/UpdateTest.h"
#include "lua/ScriptState.h"

namespace halcyon {
namespace {

class BundleDownloaderTest : public UpdateTest {
protected:
    BundleDownloaderTest() { Configure(server.Mirrors()); }

    void StartBatch(const BundleDownloader::BundleList& bundles) {
        isComplete = hasFailed = false;
        BundleDownloader::GetInstance()->StartDownload(bundles);
        BundleDownloader::GetInstance()->SetChangeCallback(
            [this](std::int64_t bytes) { received = bytes; },
            [this](const Ptr<BundleInfo>& bundle) { stored += bundle->name + " "; },
            [this] { isComplete = true; }, [this] { hasFailed = true; });
    }
    /// Waits for one bundle outside any batch.
    bool Download(const Ptr<BundleInfo>& bundle) {
        std::optional<bool> result;
        BundleDownloader::GetInstance()->DownloadAsync(bundle, [&](bool isStored) { result = isStored; });
        RunFramesUntil([&] { return result.has_value(); });
        return result.value_or(false);
    }
    std::string FileOf(const Ptr<BundleInfo>& bundle) { return "/a/" + bundle->bundleFileName; }

    std::int64_t received = 0;
    std::string stored;
    bool isComplete = false, hasFailed = false;
};

TEST_F(BundleDownloaderTest, ABatchEndsOnce) {
    BundleDownloader::BundleList bundles;
    std::int64_t total = 0;
    for (int i = 0; i < 12; ++i) {
        const std::string name = "bundle" + std::to_string(i);
        bundles.push_back(server.Add(name, std::string(100'000 + i, 'b') + name));
        total += bundles.back()->fileSize;
    }
    bundles.push_back(bundles.front());
    StartBatch(bundles);
    BundleDownloader::GetInstance()->StartDownload(bundles);
    EXPECT_NE(log.Take().find("BundleDownloader is Buzy!"), std::string::npos);
    RunFramesUntil([&] { return isComplete; });
    EXPECT_EQ(received, total);
    EXPECT_EQ(std::ranges::count(stored, ' '), 12);
    for (const Ptr<BundleInfo>& bundle : bundles)
        EXPECT_EQ(MD5Helper::HashFileFromPath(StoreFile(bundle->bundleFileName)), bundle->md5);

    isComplete = false;
    FrameLoop::RunFrame(0.01);
    EXPECT_FALSE(isComplete);
    StartBatch({});
    FrameLoop::RunFrame(0.01);
    EXPECT_TRUE(isComplete);
}

TEST_F(BundleDownloaderTest, TriesFourTimesAndThenAsks) {
    const Ptr<BundleInfo> bundle = server.Add("bundle", "the content"), other = server.Add("other", "sound");
    const std::string a = "/a/" + bundle->bundleFileName, b = "/b/" + bundle->bundleFileName;
    const struct {
        const char* name;
        std::function<void(const std::string& path)> spoil;
        std::string requests;
    } cases[] = {
        // After a wrong digest the same mirror gets another chance; all other failures lead to the next one.
        {"other content", [&](const std::string& path) { server.Replace(path, "the cOntent"); },
         a + a + a + a},
        {"too long", [&](const std::string& path) { server.Replace(path, std::string(2 << 20, 'x')); },
         a + b + a + b},
        {"missing", [&](const std::string& path) { server.Replace(path, std::nullopt); }, a + b + a + b},
        {"broken off", [&](const std::string& path) { server.Interrupt(path, 5); }, a + b + a + b},
    };
    for (const auto& [name, spoil, requests] : cases) {
        Configure(server.Mirrors());
        stored.clear();
        spoil(a);
        spoil(b);
        StartBatch({bundle});
        RunFramesUntil([&] { return hasFailed; });
        EXPECT_EQ(Text::Replace(server.TakeRequests(), "\n", ""), requests) << name;
        EXPECT_EQ(StoredFiles(), "") << name;

        // Meanwhile single bundles still come.
        EXPECT_TRUE(Download(other));
        EXPECT_FALSE(Download(bundle)) << name;
        EXPECT_FALSE(isComplete);

        server.Restore();
        BundleDownloader::GetInstance()->ContinueLoadFailBundle();
        RunFramesUntil([&] { return isComplete; });
        EXPECT_EQ(stored, "other bundle ") << name;
        for (const Ptr<BundleInfo>& info : {bundle, other})
            Files::Delete(StoreFile(info->bundleFileName));
        server.TakeRequests();
    }
}

TEST_F(BundleDownloaderTest, ADeadMirrorIsLeftOnce) {
    BundleDownloader::BundleList bundles;
    for (int i = 0; i < 60; ++i) {
        bundles.push_back(server.Add("bundle" + std::to_string(i), std::to_string(i)));
        server.Replace(FileOf(bundles.back()), std::nullopt);
    }
    StartBatch(bundles);
    RunFramesUntil([&] { return isComplete || hasFailed; });
    EXPECT_FALSE(hasFailed);
    // Those in flight have tried it, no others.
    EXPECT_EQ(std::ranges::count(server.TakeRequests(), '\n'), 65);
}

TEST_F(BundleDownloaderTest, ScriptsCanRunAnUpdate) {
    const Ptr<BundleInfo> first = server.Add("first", "1"), second = server.Add("second", "22");
    BundleDict list;
    list.Add("first", first);
    list.Add("second", second);
    ScriptState scripts;
    scripts.SetGlobal("listText", XBundleUtils::ToBundleText(list));
    scripts.SetGlobal("mirror", server.Address("/b"));
    scripts.SetGlobal("waitFor",
                      Callback<void(Callback<bool()>)>([](const Callback<bool()>& f) { RunFramesUntil(f); }));
    scripts.Run(R"lua(
        local version, downloader = VersionManager.Instance, BundleDownloader.Instance
        version:SetVersionCheckInfo {ResVersion = "9", ServerCDNURL = mirror}
        version:SetServerBundleConfig(listText)
        assert(version.ServerResVersion == "9" and version:GetServerBundleInfo().second.fileSize == 2)
        local text = XBundleUtils.ToBundleText {second = version:GetServerBundleInfo("second")}
        assert(XBundleUtils.toBundleDict(text).second.md5 == MD5Helper.HashString("22"))

        local isDone
        downloader:StartDownload(version:CheckUpdateBundleList())
        downloader:SetChangeCallback(function() error("which costs nobody the bundles") end,
            function(info) version:AddPersistFile(info) end, function() isDone = true end, nil)
        waitFor(function() return isDone end)
        version:CompleteDownloadBundle()
        assert(version:CheckUpdateBundleList().Count == 0 and downloader:IsDiskFull() == false)
    )lua",
                "update");
    EXPECT_EQ(StoredList().size(), std::string_view("first\nsecond\n").size());  // in either order
}

TEST_F(BundleDownloaderTest, ASingleFailureBlocksNobody) {
    const Ptr<BundleInfo> lost = server.Add("lost", "1"), late = server.Add("late", "2"),
                          sound = server.Add("sound", "3");
    server.Replace("/a/" + lost->bundleFileName, std::nullopt);
    server.Replace("/b/" + lost->bundleFileName, std::nullopt);
    server.Replace("/a/" + late->bundleFileName, std::nullopt);
    EXPECT_FALSE(Download(lost));
    EXPECT_TRUE(Download(late));
    StartBatch({sound});
    RunFramesUntil([&] { return isComplete; });
    EXPECT_EQ(stored, "sound ");
}

TEST_F(BundleDownloaderTest, WhoeverWaitsLearnsOfTheBatchsBundle) {
    const Ptr<BundleInfo> bundle = server.Add("bundle", "the content");
    StartBatch({bundle});
    BundleDownloader::GetInstance()->SetPause(true);
    BundleDownloader::GetInstance()->DownloadAsync(bundle, [](bool) { throw Error("a broken listener"); });
    EXPECT_TRUE(Download(bundle));
    EXPECT_FALSE(isComplete);
    BundleDownloader::GetInstance()->SetPause(false);
    RunFramesUntil([&] { return isComplete; });
    EXPECT_EQ(stored, "bundle ");
    EXPECT_EQ(server.TakeRequests(), "/a/" + bundle->bundleFileName + "\n");
}

TEST_F(BundleDownloaderTest, SilenceEndsAnAttempt) {
    const Ptr<BundleInfo> bundle = server.Add("bundle", "the content");
    server.Interrupt("/a/" + bundle->bundleFileName, 3, &LocalServer::WaitForTheEnd);
    StartBatch({bundle});
    RunFramesUntil([&] { return received == 3; });
    for (int i = 0; i < 159; ++i)
        FrameLoop::RunFrame(0.25);
    EXPECT_EQ(received, 3);
    log.Take();
    for (int i = 0; i < 2; ++i)
        FrameLoop::RunFrame(0.25);
    EXPECT_NE(log.Take().find(" Load Failed: 下载超时，取消下载"), std::string::npos);
    RunFramesUntil([&] { return isComplete; });
    EXPECT_EQ(stored, "bundle ");
}

}  // namespace
}  // namespace halcyon
