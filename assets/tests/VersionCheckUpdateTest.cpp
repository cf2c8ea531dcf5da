/*
 * Runs the launch update against a practice server and checks what the player is asked, what is
 * requested and what ends up in the store. Launch starts an update and runs frames until it is
 * done or a tip shows; its result is the tip's text, or empty when no question is open. Confirm
 * clicks and runs to the next such point, so a test reads as a dialogue. In between, tests alter
 * the server's lists, files or configuration, and Restart plays a new start on the same store. The
 * last test checks the built-in texts by themselves.
 */
#include <regex>
#include <set>

#include "assets/ListSignature.h"
#include "assets/tests/UpdateTest.h"
#include "assets/update/InnerLangConfig.h"
#include "assets/update/LaunchUpdate.h"
#include "assets/update/UI_UpdateTip.h"
#include "engine/app/Application.h"
#include "engine/platform/Device.h"
#include "engine/platform/tests/FullDisk.h"
#include "framework/constants/GameConsts.h"
#include "framework/constants/VersionConfig.h"
#include "framework/pointer/XUIEventListener.h"
#include "sample/server/listener/KeyPair.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon {
namespace {

/// Plays the player.
class VersionCheckUpdateTest : public UpdateTest {
protected:
    /// Starts the client and runs it until it is done or asks something; answers the question.
    std::string Launch() {
        isDone = false;
        launch = Make<LaunchUpdate>();
        // The callback also checks that the end is reported once: a second call would find isDone
        // set.
        launch->Start([this] {
            EXPECT_FALSE(isDone);
            isDone = true;
        });
        return RunOn();
    }
    std::string RunOn() {
        RunFramesUntil([this] { return isDone || UI_UpdateTip::IsShowing(); });
        // Empty also when the 30 seconds have run out, but then RunFramesUntil has already failed
        // the test.
        return UI_UpdateTip::IsShowing()
                   ? SceneObject::Find("UI_UpdateTip/Content")->GetComponent<Label>()->GetText()
                   : "";
    }
    void Click(const char* button) {
        const Ref<SceneObject> clicked = SceneObject::Find(std::string("UI_UpdateTip/") + button);
        clicked->GetComponent<XUIEventListener>()->OnPointerClick(*Make<PointerEvent>());
    }
    std::string Confirm() {
        Click("Confirm");
        FrameLoop::RunFrame(1);  // the pause after a "Retry"
        return RunOn();
    }

    Ptr<LaunchUpdate> launch;
    bool isDone = false;
};

TEST_F(VersionCheckUpdateTest, FetchesWhatHasChanged) {
    // The shipped list names ui with the digest that the server announces, so ui need not be
    // fetched: the question counts hero and town, 3 + 1 = 4.0M.
    const std::string shipped = "header\n" + std::string("ui,") + server.Add("ui", "shipped")->md5 + ",7,1";
    server.Add("hero", std::string(3 << 20, 'h'));
    server.Add("town", std::string(1 << 20, 't'));
    Restart(shipped);
    EXPECT_EQ(Launch(),
              "约有<color=#FFBA8DFF>4.0M</color>资源需要更新，是否进行更新？\n"
              "<color=#8DF6FFFF>（建议在wifi环境内下载）</color>");
    EXPECT_EQ(Confirm(), "");
    EXPECT_EQ(launch->GetState(), UpdateState::Done);
    EXPECT_EQ(Version().ServerResVersion(), "7");
    // These are hero and town; the shipped ui is not in the list on disk.
    EXPECT_EQ(std::ranges::count(StoredList(), '\n'), 2);

    // Nothing is new.
    Restart(shipped);
    server.TakeRequests();
    EXPECT_EQ(Launch(), "");
    EXPECT_EQ(std::ranges::count(server.TakeRequests(), '\n'), 2) << "the version and the list";

    // One is another, one has gone.
    Restart(shipped);
    // "smaller" has 7 bytes, the size expected below. The new list no longer names hero or the
    // former town, and both files have to leave the store.
    const Ptr<BundleInfo> town = server.Add("town", "smaller", 2);
    server.Remove("hero");
    Launch();
    EXPECT_EQ(Confirm(), "");
    EXPECT_EQ(StoredFiles(), town->bundleFileName + " 7\n");
}

// Each case starts with an empty store, spoils one thing and expects its question and no stored
// file; then it repairs the server and expects a retry to finish the update.
TEST_F(VersionCheckUpdateTest, AsksAfterFailuresAndTriesAgain) {
    const Ptr<BundleInfo> bundle = server.Add("bundle", "the content");
    const std::string file = bundle->bundleFileName, announced = server.configuration;
    // Name and digest of the first entry climb out of the folder; the second digest has the 32
    // characters of an MD5, but the last is a slash. Neither may leave a file in the store.
    const std::string hostile =
        "//\n../../../etc/passwd,../../../../etc/passwd,5,1\nx,0123456789abcdef0123456789abcde/,5,1\n";
    const struct {
        std::function<void()> spoil;
        std::string question;
    } cases[] = {
        {[&] { server.configuration = "5"; }, "(-1)-a bad answer"},
        {[&] { server.configuration = R"({"ServerCDNURL": ["x"]})"; }, "(-1)-a bad answer"},
        {[&] {
             // Both mirrors are spoiled, as the client turns to the other one when one fails.
             for (const char* mirror : {"/a", "/b"})
                 server.Replace(mirror + std::string("/BundleList.txt"), std::nullopt);
         },
         "游戏资源信息有误：404 Not Found"},
        {[&] {
             for (const char* mirror : {"/a", "/b"})
                 server.Replace(mirror + std::string("/BundleList.txt"), hostile);
         },
         "游戏资源信息有误：The bundle list of "},
        {[&] { server.configuration = R"({"ServerCDNURL": "file:///etc,/etc"})"; }, "游戏资源信息有误："},
        {[&] {
             for (const char* mirror : {"/a", "/b"})
                 server.Interrupt(mirror + std::string("/BundleList.txt"), 5);
         },
         "无法获取资源列表，请检查网络后重试。\n"},
        {[&] {
             for (const char* mirror : {"/a/", "/b/"})
                 server.Interrupt(mirror + file, 5);
         },
         "游戏资源信息有误\n请检查网络后重试"},
    };
    for (const auto& [spoil, question] : cases) {
        std::filesystem::remove_all(folder.path + "/Bundle");
        Restart();
        spoil();
        std::string asked = Launch();
        // Faults in the configuration or the list show at once; a bundle that cannot be fetched
        // shows after the player has agreed to the size.
        if (asked.starts_with("约有")) asked = Confirm();
        EXPECT_TRUE(asked.starts_with(question)) << asked;
        EXPECT_EQ(StoredFiles(), "");

        server.Restore();
        server.configuration = announced;
        asked = Confirm();
        if (asked.starts_with("约有")) asked = Confirm();
        EXPECT_EQ(asked, "") << question;
        // "the content" has 11 bytes.
        EXPECT_EQ(StoredFiles(), file + " 11\n");
    }
}

/// The player reads a tip; the log tells those who run the service what they need to know.
TEST_F(VersionCheckUpdateTest, TheLogKnowsWhatTheServiceSays) {
    // Without an answer the server replies 404, which counts as a failed request; the other two
    // answers arrive, but hold an error code or no JSON.
    const struct {
        std::optional<std::string> answer;
        std::string question, logged;
    } cases[] = {
        {std::nullopt, "(7)-no answer", "404 Not Found"},
        {R"({"code": 1003, "message": "another key"})", "(1003)-a bad answer", "another key"},
        {"<html>Welcome to the Grand Hotel", "(-1)-a bad answer", "The text is not JSON"},
    };
    for (const auto& [answer, question, logged] : cases) {
        server.Replace("/account/version/detail", answer);
        Restart();
        // Drops what was logged up to here, so the search below sees the lines of this launch.
        log.Take();
        EXPECT_EQ(Launch(), question);
        const std::string lines = log.Take();
        EXPECT_NE(lines.find("The account service at " + server.Address()), lines.npos) << lines;
        EXPECT_NE(lines.find(logged), lines.npos) << lines;
    }
}

TEST_F(VersionCheckUpdateTest, TakesNoListButOurs) {
    const KeyPair ours, others;
    // The destructor of UpdateTest clears this static key again.
    VersionConfig::BundleListKey = ours.publicKey;
    server.Add("bundle", "the content");
    const std::string list = server.ReadList();
    server.Replace("/a/BundleList.txt", SignList(list, "7", others.privateKey));
    EXPECT_NE(Launch().find("/a is not signed for version 7"), std::string::npos);
    // /a still holds the list signed with the other key, so the list has to come from /b.
    server.Replace("/b/BundleList.txt", SignList(list, "7", ours.privateKey));
    EXPECT_TRUE(Confirm().starts_with("约有"));
    EXPECT_EQ(Confirm(), "");
    EXPECT_EQ(StoredList(), "bundle\n");
}

TEST_F(VersionCheckUpdateTest, HalfAListCostsNoDownloads) {
    server.Add("hero", "the hero");
    server.Add("town", "the town");
    Launch();
    EXPECT_EQ(Confirm(), "");
    const std::string stored = StoredFiles(), list = server.ReadList();
    for (const std::size_t missing : {3, 30}) {  // the last field, and more than a digest leaves room for
        const std::string half = list.substr(0, list.size() - missing);
        Restart();
        server.TakeRequests();
        server.Replace("/a/BundleList.txt", half);
        // /a yields half a list, so /b is asked too; its list matches the store, and no bundle is
        // requested.
        EXPECT_EQ(Launch(), "");
        EXPECT_EQ(server.TakeRequests(), "/account/version/detail\n/a/BundleList.txt\n/b/BundleList.txt\n");

        server.Replace("/b/BundleList.txt", half);
        Restart();
        EXPECT_NE(Launch().find(" is incomplete"), std::string::npos);
        // With both lists cut short the player is asked, yet the store keeps its files: a bundle
        // missing from half a list does not count as removed.
        EXPECT_EQ(StoredFiles(), stored);
        server.Restore();
        // No question about the size comes first, as the repaired list names what is already
        // stored.
        EXPECT_EQ(Confirm(), "");
    }
}

TEST_F(VersionCheckUpdateTest, EachMirrorIsAskedBeforeThePlayer) {
    server.Add("bundle", "the content");
    Json configuration;
    // Each address but the last ends in the comma that separates it from the next. The list is at
    // the last one, /b.
    configuration["ServerCDNURL"] = server.Address("/1,") + server.Address("/2,") + server.Address("/3,") +
                                    server.Address("/4,") + server.Address("/b");
    server.configuration = configuration.Write();
    EXPECT_TRUE(Launch().starts_with("约有"));
}

TEST_F(VersionCheckUpdateTest, AReleaseComesDuringTheUpdate) {
    const Ptr<BundleInfo> kept = server.Add("hero", "the hero"), replaced = server.Add("town", "the town");
    Launch();
    // Takes the file of the old town away while the client still holds the list that names it.
    for (const char* mirror : {"/a/", "/b/"})
        server.Replace(mirror + replaced->bundleFileName, std::nullopt);
    const Ptr<BundleInfo> next = server.Add("town", "a town");
    EXPECT_EQ(Confirm(), "游戏资源信息有误：town");
    server.TakeRequests();
    // The player agreed to 8 + 8 = 16 bytes; the new town takes 6, so the update goes on without
    // asking. hero was stored by the first try and is not requested again.
    EXPECT_EQ(Confirm(), "") << "and no second question for less than the player has agreed to";
    EXPECT_EQ(server.TakeRequests(),
              "/account/version/detail\n/a/BundleList.txt\n/a/" + next->bundleFileName + "\n");
    EXPECT_EQ(StoredList(), "hero\ntown\n");
    EXPECT_FALSE(Files::Exists(StoreFile(replaced->bundleFileName)));
}

TEST_F(VersionCheckUpdateTest, ADamagedCopyOnOneMirrorStopsNobody) {
    const Ptr<BundleInfo> bundle = server.Add("bundle", "the content");
    // As long as the original, so the size cannot give it away, while the digest does; /b has the
    // right copy.
    server.Replace("/a/" + bundle->bundleFileName, "the cOntent");
    Launch();
    EXPECT_EQ(Confirm(), "");
    EXPECT_EQ(StoredFiles(), bundle->bundleFileName + " 11\n");
}

TEST_F(VersionCheckUpdateTest, AWrongSizeIsFetchedOnce) {
    // One announced size is too small, one too large: the contents have 13 and 15 bytes, the list
    // says 3 and 300.
    for (const int size : {3, 300}) {
        Restart();
        server.Add("bundle", "the content " + std::to_string(size))->fileSize = size;
        server.Add("other", "sound");  // and with it another list
        if (!Launch().empty()) {
            EXPECT_EQ(Confirm(), "");
        }
        server.TakeRequests();
        Restart();
        // Were the announced size compared with the file on disk, the bundle would be fetched
        // again at each start.
        EXPECT_EQ(Launch(), "");
        EXPECT_EQ(std::ranges::count(server.TakeRequests(), '\n'), 2) << "the version and the list";
    }
}

TEST_F(VersionCheckUpdateTest, SaysHowMuchIsMissing) {
    server.Add("small", std::string(1 << 20, 's'));
    const Ptr<BundleInfo> bundle = server.Add("large", std::string(5 << 19, 'l'));  // 2.5 MB
    Launch();
    FillDisk(StoreFile(bundle->bundleFileName));
    // The 2.5 MB of large appear as 3 MB here. small is stored by now, so the next start asks for
    // 2.5M and not for 3.5M.
    EXPECT_EQ(Confirm(), "需要释放更多的内部存储空间才可以运行\n(3 MB)");
    Restart();
    EXPECT_TRUE(Launch().starts_with("约有<color=#FFBA8DFF>2.5M</color>"));
    EXPECT_EQ(Confirm(), "");
    EXPECT_EQ(StoredList(), "small\nlarge\n");
}

TEST_F(VersionCheckUpdateTest, TriesThreeTimesForEachAddressOfTheService) {
    VersionConfig::EntryURL = server.Address("/no") + "," + server.Address("/nothing");
    pelican::PelicanConfig::Host = server.Address("/no");
    EXPECT_EQ(Launch(), "(7)-no answer");
    const std::string round = "/no/account/version/detail\n/nothing/account/version/detail\n";
    // Each change of the address also asks for its clock, at some moment.
    const std::regex clock("/(no|nothing)/account/system/info\n");
    // Two addresses in turn, three rounds: six requests before the player is asked. The clock
    // requests are cut out because their place in the sequence varies.
    EXPECT_EQ(std::regex_replace(server.TakeRequests(), clock, ""), round + round + round);
}

TEST_F(VersionCheckUpdateTest, EndsWhenThePlayerOrTheServiceWantsIt) {
    int quits = 0;
    // ++quits yields at least 1, so the handler returns false at each call, which refuses the quit
    // and keeps the test running.
    const Callback<bool()> stay([&quits] { return ++quits == 0; });
    Application::AddQuitRequestHandler(stay);
    server.Add("bundle", "the content");
    EXPECT_NE(Launch(), "");
    Click("Cancel");
    EXPECT_EQ(quits, 1);

    // Without a place to get the newer client from, the player is at least told that he needs it.
    Restart();
    server.TakeRequests();
    server.configuration = R"({"UpdateClient": true, "AppDownloadURL": "file:///bin/sh"})";
    EXPECT_EQ(Launch(), "版本已升级，安装新版本后才能进入游戏请前往下载！");
    EXPECT_NE(log.Take().find("Not an address to open"), std::string::npos);
    EXPECT_EQ(std::ranges::count(server.TakeRequests(), '\n'), 1) << "no list";
    EXPECT_EQ(quits, 1);
    // With no address to open, Confirm just asks to quit.
    Click("Confirm");
    EXPECT_EQ(quits, 2);

    std::string opened;
    Device::SetAddressOpener([&](const std::string& address) { opened = address; });
    server.configuration = R"({"UpdateClient": true, "AppDownloadURL": "https://example.org/new"})";
    launch = Make<LaunchUpdate>();
    // Launch would not do here: no click is needed and the end must not be reported, so the test
    // waits for the third quit request.
    launch->Start([] { FAIL(); });
    RunFramesUntil([&] { return quits == 3; });
    EXPECT_EQ(opened, "https://example.org/new");
    EXPECT_EQ(launch->GetState(), UpdateState::LeavingForNewClient);
    // The opener and the quit handler refer to locals of this test, so both have to go before it
    // ends.
    Device::SetAddressOpener({});
    Application::RemoveQuitRequestHandler(stay);
}

TEST_F(VersionCheckUpdateTest, IsLeftOutWithoutAService) {
    GameConsts::NeedVersionCheck = false;
    EXPECT_EQ(Launch(), "");
    EXPECT_TRUE(isDone);
    EXPECT_EQ(server.TakeRequests(), "");
}

TEST(InnerLangConfig, HasEveryTextOnce) {
    InnerLangConfig::Init();
    std::string sizes;
    const Ptr<ValueList> lists = InnerLangConfig::langList();
    // list is a position in langList, not a language type: Init adds type 4 last, so position 6 is
    // Korean.
    const auto textAt = [&](int list, int text) {
        return lists->At(list).As<LanguageList>()->languageList->At(text).As<LanguagePair>()->value;
    };
    for (const Value& entry : lists->items) {
        const LanguageList& list = *entry.As<LanguageList>();
        std::set<std::string> keys;
        for (const Value& item : list.languageList->items) {
            const LanguagePair& pair = *item.As<LanguagePair>();
            EXPECT_FALSE(pair.value.empty()) << pair.key;
            keys.insert(pair.key);
        }
        // Distinct keys over entries: one key used twice would turn 28/28 into 27/28.
        sizes += Text::From(list.langType) + ":" + Text::From(keys.size()) + "/" +
                 Text::From(list.languageList->GetCount()) + " ";
    }
    EXPECT_EQ(sizes, "1:28/28 2:25/25 3:25/25 5:25/25 6:25/25 7:25/25 4:25/25 ");
    // Both rows leave the language empty: the traditional script falls back on the simplified
    // text, Korean on the English one.
    EXPECT_EQ(textAt(1, 8), "取消");
    EXPECT_EQ(textAt(6, 17),
              "Server environment error.\nPlease check your "
              "environment and try again: ");
}

}  // namespace
}  // namespace halcyon
