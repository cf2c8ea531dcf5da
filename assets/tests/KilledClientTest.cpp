/*
 * Kills a client in the middle of its update at three moments and checks that the next start goes
 * on from what is stored. The fixture starts this same test binary as a child process, which finds
 * its folder and settings in the environment and runs nothing but the disabled test. An
 * interruption on the server chooses the moment: it waits until the child's id is known, then
 * kills it. The test waits for the child's end before it looks at the store, and the whole files
 * it finds there must not be asked for in the next round.
 */
#include <atomic>
#include <set>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

#include "assets/store/MD5Helper.h"
#include "assets/tests/UpdateTest.h"
#include "assets/update/LaunchUpdate.h"
#include "assets/update/UI_UpdateTip.h"
#include "framework/constants/GameConsts.h"
#include "framework/pointer/XUIEventListener.h"
#include "sample/server/ThisProcess.h"
#include "sdk/records/PelicanAnalytics.h"

extern char** environ;

namespace halcyon {
namespace {

/// The program that gets killed: a client that updates itself. The tests below start it as a process.
TEST(UpdatingClient, DISABLED_Runs) {
    // Both variables have to be set by whoever starts this; getenv gives null otherwise.
    Folders folders = Folders::Get();
    folders.persistentData = getenv("HALCYON_TEST_DATA");
    Folders::Set(folders);
    practice::UseSettings(Json::Parse(getenv("HALCYON_TEST_SETTINGS")));
    pelican::AnalyticsConfig::IsEnable = true;
    GameConsts::NeedVersionCheck = true;
    UseUpdateContent({});

    const auto launch = Make<LaunchUpdate>();
    bool isDone = false;
    launch->Start([&] { isDone = true; });
    // Nobody sits at this client, so the condition also confirms a tip as soon as one shows.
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
        std::string variables[] = {"HALCYON_TEST_DATA=" + folder.path,
                                   "HALCYON_TEST_SETTINGS=" + settings.Write(),
                                   "TEST_TMPDIR=" + folder.path + "/"};  // who is killed does not clean up
        std::vector<char*> environment;
        // The environment holds pointers into these strings, so they must live until the spawn has
        // returned. They come before the inherited variables, so that a look-up that takes the
        // first match finds them.
        for (std::string& variable : variables)
            environment.push_back(variable.data());
        for (char** variable = environ; *variable; ++variable)
            environment.push_back(*variable);
        environment.push_back(nullptr);
        const char* const arguments[] = {"client", "--gtest_filter=UpdatingClient.DISABLED_Runs",
                                         "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
        pid_t started = 0;
        ASSERT_EQ(posix_spawn(&started, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(arguments),
                              environment.data()),
                  0);
        // Set only once the spawn has succeeded, because the interruption on the server spins
        // until this is no longer 0.
        process = started;
    }
    int WaitForItsEnd() {
        int status = 0;
        waitpid(process, &status, 0);
        // Back to 0, so that the interruption of the next round waits for the new client instead
        // of signalling the one that has ended.
        process = 0;
        return status;
    }

    /// The files that lie there whole.
    std::set<std::string> FindWhole(const std::vector<Ptr<BundleInfo>>& bundles) const {
        std::set<std::string> files;
        for (const Ptr<BundleInfo>& info : bundles)
            if (MD5Helper::HashFileFromPath(StoreFile(info->bundleFileName)) == info->md5)
                files.insert(info->bundleFileName);
        return files;
    }
    std::size_t GetStoreSize() const {
        std::size_t size = 0;
        for (const auto& file : std::filesystem::directory_iterator(folder.path + "/Bundle"))
            size += file.file_size();
        return size;
    }

    std::atomic<pid_t> process = 0;
};

/// One client after the other gets a little further. Their disk has just enough room for the release.
TEST_F(KilledClientTest, FinishesTheRestAtTheNextStart) {
    constexpr std::size_t size = 300'000, count = 8;
    std::vector<Ptr<BundleInfo>> bundles;
    // Each bundle repeats a letter of its own, 'a' to 'h', so that no two have the same MD5.
    for (std::size_t i = 0; i < count; ++i)
        bundles.push_back(server.Add("bundle" + std::to_string(i), std::string(size, char('a' + i))));
    Files::MakeFolder(folder.path + "/Bundle");
    // The former bundle alone takes 8 * 300,000 = 2,400,000 bytes, which is all the store may
    // hold. It has to go before new bytes come, or the size check below fails.
    Files::Write(StoreFile(MD5Helper::HashString("former") + ".bundle"), std::string(count * size, 'f'));

    // Five are on their way at a time, so the last one begins when three are there. The first one does not
    // come, so that no client is done before its end.
    const std::string first = "/a/" + bundles.front()->bundleFileName,
                      last = "/a/" + bundles.back()->bundleFileName;
    const struct {
        std::string path;
        std::size_t afterBytes;
        int milliseconds = 0;  // from there on
    } moments[] = {{last, size / 2}, {"/a/BundleList.txt", server.ReadList().size(), 1}, {last, size, 1}};
    std::set<std::string> before;
    const auto expectNoneAgain = [&] {
        const std::string requests = server.TakeRequests();
        for (const std::string& file : before)
            EXPECT_EQ(requests.find(file), std::string::npos) << requests;
    };
    for (const auto& moment : moments) {
        server.Restore();
        server.Interrupt(first, 0, &LocalServer::WaitForTheEnd);
        server.Interrupt(moment.path, moment.afterBytes, [&](int) {
            // The request can arrive before Start has stored the id, and kill with 0 would hit the
            // whole process group, this test included.
            while (!process)
                std::this_thread::yield();
            std::this_thread::sleep_for(std::chrono::milliseconds(moment.milliseconds));
            kill(process, SIGKILL);
        });
        Start();
        // The message is only put together on failure, so on success the requests are still there
        // for expectNoneAgain.
        EXPECT_TRUE(WIFSIGNALED(WaitForItsEnd())) << moment.path << server.TakeRequests();
        EXPECT_LE(GetStoreSize(), count * size) << moment.path;
        expectNoneAgain();
        before = FindWhole(bundles);
    }
    EXPECT_GE(before.size(), 3u);

    server.Restore();
    Start();
    EXPECT_EQ(WaitForItsEnd(), 0);
    expectNoneAgain();
    EXPECT_EQ(FindWhole(bundles).size(), count);
    EXPECT_EQ(std::ranges::count(StoredFiles(), '\n'), int(count)) << "nothing half-written stays";
    EXPECT_EQ(std::ranges::count(StoredList(), '\n'), int(count));
}

}  // namespace
}  // namespace halcyon
