#include <atomic>
#include <set>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

#include "assets/XBundleUtils.h"
#include "assets/store/MD5Helper.h"
#include "assets/tests/UpdateTest.h"
#include "assets/update/LaunchUpdate.h"
#include "assets/update/UI_UpdateTip.h"
#include "assets/update/VersionConsts.h"
#include "framework/constants/GameConsts.h"
#include "framework/pointer/XUIEventListener.h"
#include "sample/server/ThisProcess.h"
#include "sdk/records/PelicanAnalytics.h"

extern char** environ;

namespace halcyon {
namespace {

/// The program that gets killed: a client that updates itself, as a process of its own. The tests below start
/// it.
TEST(UpdatingClient, DISABLED_Runs) {
    Folders folders = Folders::Get();
    folders.persistentData = getenv("HALCYON_TEST_DATA");
    Folders::Set(folders);
    practice::UseSettings(Json::Parse(getenv("HALCYON_TEST_SETTINGS")));
    pelican::AnalyticsConfig::IsEnable = true;
    GameConsts::NeedVersionCheck = true;
    VersionConsts::BundleSaveThreshold = 0;  // every bundle is recorded at once
    UseUpdateContent({});

    const auto launch = Make<LaunchUpdate>();
    bool isDone = false;
    launch->Start([&] { isDone = true; });
    RunFramesUntil([&] {
        if (UI_UpdateTip::IsShowing())
            SceneObject::Find("UI_UpdateTip/Confirm")
                ->GetComponent<XUIEventListener>()
                ->OnPointerClick(*Make<PointerEvent>());
        return isDone;
    });
    World::Clear();
}

class KilledClientTest : public UpdateTest {
protected:
    void Start() {
        Json settings;
        server.AddSettings(settings);
        const std::string data = "HALCYON_TEST_DATA=" + folder.path,
                          client = "HALCYON_TEST_SETTINGS=" + settings.Write();
        std::vector<char*> environment{const_cast<char*>(data.c_str()), const_cast<char*>(client.c_str())};
        for (char** variable = environ; *variable; ++variable)
            environment.push_back(*variable);
        environment.push_back(nullptr);
        const char* const arguments[] = {"client", "--gtest_filter=UpdatingClient.DISABLED_Runs",
                                         "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
        pid_t started = 0;
        ASSERT_EQ(posix_spawn(&started, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(arguments),
                              environment.data()),
                  0);
        process = started;
    }
    int WaitForItsEnd() {
        int status = 0;
        waitpid(process, &status, 0);
        process = 0;
        return status;
    }

    /// Whatever the list on disk names must be there, whole. Answers the files.
    std::set<std::string> CheckStore() {
        std::set<std::string> files;
        if (!Files::Exists(StoreFile("BundleList.txt"))) return files;
        for (const auto& [name, info] :
             XBundleUtils::toBundleDict(Files::Read(StoreFile("BundleList.txt")))) {
            EXPECT_EQ(MD5Helper::HashFileFromPath(StoreFile(info->bundleFileName)), info->md5) << name;
            files.insert(info->bundleFileName);
        }
        return files;
    }

    std::atomic<pid_t> process = 0;
};

TEST_F(KilledClientTest, FinishesTheRestAtTheNextStart) {
    constexpr std::size_t size = 300'000;
    std::vector<Ptr<BundleInfo>> bundles;
    for (int i = 0; i < 8; ++i)
        bundles.push_back(server.Add("bundle" + std::to_string(i), std::string(size, char('a' + i))));

    const std::string list = "/a/BundleList.txt", bundle = "/a/" + bundles[6]->bundleFileName;
    const struct {
        std::string path;
        std::size_t afterBytes;
        int milliseconds = 0;  // from there on
    } moments[] = {{list, 100}, {bundle, size / 2}, {bundle, size, 1}};
    int recorded = 0;
    for (const auto& moment : moments) {
        const std::string where = moment.path + " " + std::to_string(moment.afterBytes);
        std::filesystem::remove_all(folder.path + "/Bundle");
        server.Interrupt(moment.path, moment.afterBytes, [&](int) {
            while (!process)
                std::this_thread::yield();
            std::this_thread::sleep_for(std::chrono::milliseconds(moment.milliseconds));
            kill(process, SIGKILL);
        });
        Start();
        EXPECT_TRUE(WIFSIGNALED(WaitForItsEnd())) << where << server.TakeRequests();
        const std::set<std::string> before = CheckStore();
        recorded += int(before.size());

        server.Restore();
        server.TakeRequests();
        Start();
        EXPECT_EQ(WaitForItsEnd(), 0) << where;
        EXPECT_EQ(CheckStore().size(), bundles.size()) << where;
        EXPECT_EQ(std::ranges::count(StoredFiles(), '\n'), int(bundles.size()))
            << "nothing half-written stays: " << where;
        const std::string requests = server.TakeRequests();
        for (const std::string& file : before)
            EXPECT_EQ(requests.find(file), std::string::npos) << where;
    }
    EXPECT_GT(recorded, 0);
}

}  // namespace
}  // namespace halcyon
