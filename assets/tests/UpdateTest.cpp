/*
 * Gives update tests a client whose settings and shipped content start afresh. The constructor
 * points the persistent and the streaming folder at one temporary folder, switches the version
 * check on and ends in Restart, which rebuilds the built-in bundle, the version manager and the
 * language texts. Tests call Restart again to play another start: it leaves the folder alone, so
 * files downloaded before are found again.
 */
#include "assets/tests/UpdateTest.h"

#include <set>

#include "assets/XBundleUtils.h"
#include "assets/update/UpdateLangUtil.h"
#include "framework/constants/GameConsts.h"
#include "framework/constants/VersionConfig.h"
#include "framework/time/TimeFacade.h"
#include "sdk/records/PelicanAnalytics.h"

namespace halcyon {

const char* const kUpdateTip = R"({
    "name": "UI_UpdateTip", "active": false, "rect": {},
    "components": [{
        "class": "UI_UpdateTip", "mConfirmBtn": "Confirm", "mCancelBtn": "Cancel", "mTitleTxt": "Title",
        "mContentTxt": "Content", "mConfirmTxt": "Confirm", "m_CancelTxt": "Cancel"
    }],
    "children": [
        {"name": "Title", "rect": {}, "components": [{"class": "Label"}]},
        {"name": "Content", "rect": {}, "components": [{"class": "Label"}]},
        {"name": "Confirm", "rect": {}, "components": [{"class": "Label"}]},
        {"name": "Cancel", "rect": {}, "components": [{"class": "Label"}]}
    ]
})";

void UseUpdateContent(const std::string& shippedList) {
    XFacade::Init();
    BundleWriter writer;
    writer.Add({"UI_UpdateTip.prefab", ".prefab", PackJson(Json::Parse(kUpdateTip)), {}});
    writer.Add({"BundleList.txt", ".txt", shippedList, {}});
    Assets::UseBuiltIn(Make<Bundle>(BundleFile::FromBytes(writer.Write(), {}), "built in"));
}

// Gives up after 30 seconds; the expectation at the end then fails the test, so a silent server
// cannot hang it.
void RunFramesUntil(const std::function<bool()>& isDone) {
    double last = Clock::RealTime();
    for (const Stopwatch watch; !isDone() && watch.Seconds() < 30;) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const double now = Clock::RealTime();
        // exchange returns the old time while storing the new one: with last at 2.000 and now at
        // 2.003 the frame lasts 0.003 seconds.
        FrameLoop::RunFrame(now - std::exchange(last, now));
    }
    EXPECT_TRUE(isDone());
}

UpdateTest::UpdateTest() {
    Folders folders = Folders::Get();
    folders.persistentData = folder.path;
    folders.streamingAssets = folder.path;
    Folders::Set(folders);
    // Two distinct texts show which kind of failure was reported: "no answer" for a failed
    // request, "a bad answer" for an error code or an unreadable answer.
    Files::Write(
        folder.path + "/LANGUAGE_CN_Simplified.json",
        R"({"ErrorTypeException": {"unknown": "no answer"}, "ErrorTypeError": {"unknown": "a bad answer"}})");
    pelican::AnalyticsConfig::IsEnable = true;
    GameConsts::NeedVersionCheck = true;
    Restart();
}

UpdateTest::~UpdateTest() {
    World::Clear();
    VersionManager::DestroyInstance();
    // Static, so a key set by one test would otherwise still hold in the next.
    VersionConfig::BundleListKey.clear();
}

void UpdateTest::Restart(const std::string& shippedList) {
    World::Clear();
    VersionManager::DestroyInstance();
    UseUpdateContent(shippedList);
    Version().InitAppBundleMap();
    UpdateLangUtil::Init();
}

void UpdateTest::Configure(const std::string& mirrors) {
    Json configuration;
    configuration["ServerCDNURL"] = mirrors;
    Version().SetVersionCheckInfo(configuration);
}

std::string UpdateTest::StoredFiles() const {
    // Directory iteration has no set order; the set sorts the lines.
    std::set<std::string> lines;
    for (const auto& file : std::filesystem::directory_iterator(folder.path + "/Bundle"))
        if (file.path().filename() != "BundleList.txt")
            lines.insert(file.path().filename().string() + " " + std::to_string(file.file_size()) + "\n");
    std::string text;
    for (const std::string& line : lines)
        text += line;
    return text;
}

std::string UpdateTest::StoredList() const {
    std::string names;
    for (const auto& [name, info] : XBundleUtils::toBundleDict(Files::Read(StoreFile("BundleList.txt"))))
        names += name + "\n";
    return names;
}

}  // namespace halcyon
