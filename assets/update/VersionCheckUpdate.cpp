/*
 * Takes the client from the version check through the bundle list and the download to the
 * completion handler, as a chain of callbacks in which each step starts the next. OnVersionChecked
 * leads to the list, OnListFetched by way of the stored bundles to CheckBundles, and that to
 * StartDownload or straight to CompleteUpdate. Counters bound the tries within a phase; when they
 * are used up, or when trying again at once is no help, AskToStartAgain has the player confirm and
 * the whole chain begins anew. Everything that the player sees of the progress goes through
 * Report.
 */
#include "assets/update/VersionCheckUpdate.h"

#include <filesystem>

#include "assets/download/BundleDownloader.h"
#include "assets/update/UI_UpdateTip.h"
#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "framework/util/SystemUtil.h"
#include "net/http/XHttpLoader.h"

namespace halcyon {
namespace {

constexpr int kTriesPerAddress = 3;
constexpr int kLeastListAttempts = 3;  // before the player is asked; each mirror gets one
constexpr double kTextInterval = 0.5, kPauseBeforeNextStart = 1;

VersionManager& Version() {
    return *VersionManager::GetInstance();
}

// A megabyte is 1 << 20 bytes here: 1572864 bytes with one decimal read "1.5".
std::string Megabytes(std::int64_t bytes, int decimals) {
    return Text::Fixed(double(bytes) / (1 << 20), decimals);
}

std::int64_t SizeOf(const std::vector<Ptr<BundleInfo>>& bundles) {
    std::int64_t size = 0;
    for (const Ptr<BundleInfo>& bundle : bundles)
        size += bundle->fileSize;
    return size;
}

/// How many megabytes the player has to free for the bundles that are still missing.
std::string GetMissingSpace() {
    const std::int64_t needed = SizeOf(Version().CheckUpdateBundleList());
    std::error_code error;
    // This overload reports a failure in `error` instead of throwing. It then sets `available` to
    // the largest unsigned value, which the cast below would turn into -1, so `error` has to be
    // looked at as well.
    const auto space = std::filesystem::space(Version().getPersistPathForFile(), error);
    // Where the limit is the player's own, the disk may well have room.
    const bool isTold = !error && std::int64_t(space.available) < needed;
    // With 50 MB needed and 20 MB free the player is told 30. With 80 MB free the disk's figure
    // does not explain the failure, and the whole 50 are named.
    const std::int64_t missing = isTold ? needed - std::int64_t(space.available) : needed;
    // Rounds up to whole megabytes, lest the player free too little: 1 byte gives 1, and 1048577
    // bytes give 2.
    return Text::From((missing + (1 << 20) - 1) >> 20);
}

}  // namespace

// ---- The version ----

void VersionCheckUpdate::StartCheckVersion() {
    m_State = UpdateState::CheckingVersion;
    // m_AgreedBytes is not reset here, so a consent to download outlasts a new start.
    m_ConnectCount = m_BundleListLoadCount = m_MirrorsTried = 0;
    Report(0, UpdateLangUtil::GetString("LoginTips011"));
    TryVersion();
}

void VersionCheckUpdate::TryVersion() {
    ++m_ConnectCount;
    Version().RequestVersionDetail({this, &VersionCheckUpdate::OnVersionChecked},
                                   {this, &VersionCheckUpdate::OnVersionFailed});
}

void VersionCheckUpdate::OnVersionChecked(const Json& configuration) {
    Version().SetVersionCheckInfo(configuration);  // one that throws is of no use, and the next try comes
    StartLoadBundleList();
}

void VersionCheckUpdate::OnVersionFailed(const std::string& error) {
    // The limit grows with the list: with 2 addresses the failures 1 to 5 lead to another try, and
    // the 6th goes to the player.
    if (m_ConnectCount < kTriesPerAddress * VersionConsts::EntryURLList()->Count()) {
        XLogger::LogError(error + " 开始重连..." + Text::From(m_ConnectCount));
        Report(0, UpdateLangUtil::GetString("LoginTips040"));
        return TryVersion();
    }
    XLogger::LogError("VersionCheckError...");
    XLogger::LogError("OnVersionCheckError..." + error);
    AskToStartAgain(error);
}

// ---- The bundle list ----

void VersionCheckUpdate::StartLoadBundleList() {
    // Counted on entry, since OnListFailed comes back to this method for every further attempt.
    ++m_BundleListLoadCount;
    // Comes before anything is fetched: a client that has to be replaced has no use for the
    // bundles, and the chain ends here.
    if (Version().NeedUpdateClient()) {
        m_State = UpdateState::LeavingForNewClient;
        return Version().GotoUpdateClient();
    }
    if (!Version().NeedCheckVersion()) {
        XLogger::LogEvent("NoCheckBundleList EnterGame");
        return CompleteUpdate();
    }
    m_State = UpdateState::FetchingList;
    const std::string address = Version().ServerBundleListURL();
    XLogger::LogEvent("RequestBundleList:" + address);
    XHttpLoader::GetInstance()->Fetch(WebRequest::Get(address),
                                      {this, [this](float fraction) { Report(fraction, ""); }},
                                      {this, &VersionCheckUpdate::OnListFetched});
}

void VersionCheckUpdate::OnListFetched(const WebAnswer& answer) {
    if (answer.IsConnectionLost())
        return OnListFailed(UpdateLangUtil::GetString("LoginTips041") + answer.error);
    // Two kinds of failure meet in this string: one that came with the answer, and a list that
    // SetServerBundleConfig refuses by throwing. Both then count as a failed attempt and go to the
    // next mirror.
    std::string error = answer.error;
    try {
        if (answer) Version().SetServerBundleConfig(answer.body);
    } catch (const Error& refusal) {
        error = refusal.Message();
        XLogger::LogError(error);
    }
    if (!error.empty()) return OnListFailed(UpdateLangUtil::GetString("LoginTips094") + error);
    Report(0.5f, "");
    // CheckBundles waits for this callback, so that it lists what is missing only after the stored
    // bundles have been dealt with.
    Version().TakeOverStoredBundles({this, &VersionCheckUpdate::CheckBundles});
}

void VersionCheckUpdate::OnListFailed(const std::string& message) {
    UrlList& mirrors = *Version().ServerCDNURLList();
    mirrors.NextURL();
    // With 2 mirrors the failures 1 and 2 load again and the 3rd asks the player; with 5 mirrors
    // it is the 5th that asks. The player sees the message of the last failure only.
    if (m_BundleListLoadCount < std::max(kLeastListAttempts, mirrors.Count())) return StartLoadBundleList();
    AskToStartAgain(message);
}

// ---- The bundles ----

void VersionCheckUpdate::CheckBundles() {
    m_ToLoadList = Version().CheckUpdateBundleList();
    if (m_ToLoadList.empty()) {
        XLogger::LogEvent("CompleteUpdate NoBundle Need To Load");
        return CompleteUpdate();
    }
    m_TotalBytesToLoad = SizeOf(m_ToLoadList);
    // Off Wi-Fi a consent covers everything up to its size. After a yes to 80 MB, a new start with
    // 30 MB left goes on without a question, and one with 90 MB asks again.
    if (SystemUtil::IsWifi() || m_TotalBytesToLoad <= m_AgreedBytes) return StartDownload();

    m_State = UpdateState::AskingToDownload;
    UI_UpdateTip::Show(UpdateLangUtil::GetString("LoginTips006", {Megabytes(m_TotalBytesToLoad, 1)}),
                       AlertType::Type_OKCancel, "", {this, [this](int answer) {
                                                          // Only the confirm button gives 1; cancel gives -1
                                                          // and ends the game, since the update has no way on
                                                          // without these bundles.
                                                          if (answer < 1) return Version().QuitGame();
                                                          m_AgreedBytes = m_TotalBytesToLoad;
                                                          StartDownload();
                                                      }});
}

void VersionCheckUpdate::StartDownload() {
    m_State = UpdateState::Downloading;
    // Time and byte count are the base of the first speed figure in OnDownloading, so both must
    // start afresh with each download.
    m_LastCalcTime = Clock::Time();
    m_LastBytesRecv = 0;
    const Ref<BundleDownloader> downloader = BundleDownloader::GetInstance();
    downloader->StartDownload(m_ToLoadList);
    downloader->SetChangeCallback({this, &VersionCheckUpdate::OnDownloading},
                                  [](const Ptr<BundleInfo>& bundle) { Version().AddPersistFile(bundle); },
                                  {this, &VersionCheckUpdate::CompleteUpdate},
                                  {this, &VersionCheckUpdate::OnDownloadFailed});
}

void VersionCheckUpdate::OnDownloading(std::int64_t bytes) {
    const double elapsed = Clock::Time() - m_LastCalcTime;
    // Report overwrites both fields, so the present text is handed back to it until a new one is
    // due. The bar thus moves at each call, the text at most about twice a second.
    std::string tips = m_ProgressVO->tips;
    if (elapsed > kTextInterval) {
        // In kilobytes per second: 1048576 bytes in 2 seconds give 512. Should the count fall
        // below the last one, the speed reads 0 and not a negative number.
        const double speed = double(std::max(bytes - m_LastBytesRecv, std::int64_t{0})) / elapsed / 1024;
        m_LastBytesRecv = bytes;
        m_LastCalcTime = Clock::Time();
        tips = UpdateLangUtil::GetString(
            "LoginTips007", {Megabytes(bytes, 2), Megabytes(m_TotalBytesToLoad, 1), Text::Fixed(speed, 1)});
    }
    // The check for 0 avoids a division by zero.
    Report(m_TotalBytesToLoad > 0 ? float(double(bytes) / double(m_TotalBytesToLoad)) : 0, tips);
}

void VersionCheckUpdate::OnDownloadFailed() {
    const Ref<BundleDownloader> downloader = BundleDownloader::GetInstance();
    const Ptr<BundleLoadNode> failed = downloader->GetFirstFailed();
    // A full disk is looked at first, because no other mirror can help with it. A lost connection
    // goes to the player directly as well; only other failures use up mirrors.
    if (downloader->IsDiskFull())
        return AskToStartAgain(UpdateLangUtil::GetString("LoginTips047") + "\n(" + GetMissingSpace() +
                               " MB)");
    if (failed->IsConnectionLost()) return AskToStartAgain(UpdateLangUtil::GetString("LoginTips042"));
    // A mirror may have a damaged copy. The others are asked before the player is.
    if (++m_MirrorsTried < Version().ServerCDNURLList()->Count()) return downloader->ContinueLoadFailBundle();
    // With 3 mirrors this is reached at the third such failure since StartCheckVersion: the counts
    // 1 and 2 let the downloader continue, 3 does not.
    AskToStartAgain(UpdateLangUtil::GetString("LoginTips094") + failed->GetBundleInfo()->name);
}

void VersionCheckUpdate::CompleteUpdate() {
    Version().CompleteDownloadBundle();
    m_State = UpdateState::Done;
    // The handler is taken out of the member before it is called, so it runs once for each time it
    // was set, and it may set a new one while it runs. The state is already Done by then.
    XLogger::Guard(std::exchange(m_CompleteUpdateHandler, {}));
}

// ---- What the player sees ----

void VersionCheckUpdate::AskToStartAgain(const std::string& message) {
    m_State = UpdateState::AskingToStartAgain;
    // There is just the confirm button, so the value of the answer does not matter.
    UI_UpdateTip::Show(message, AlertType::Type_OK, UpdateLangUtil::GetString("ConfirmTips003"),
                       {this, [this](int) { TimeFacade::StartTimeCoroutine(StartAgain()); }});
}

/// If it failed again at once, the player would think that the button does nothing.
Routine VersionCheckUpdate::StartAgain() {
    // Held in the coroutine's frame, this keeps the object alive over the wait even if its last
    // other owner lets go of it.
    const Ptr<VersionCheckUpdate> self = this;
    Report(0, UpdateLangUtil::GetString("LoginTips011"));
    co_await Wait::Seconds(kPauseBeforeNextStart);
    StartCheckVersion();
}

void VersionCheckUpdate::Report(float progress, const std::string& tips) {
    // One ProgressVO is changed in place for all reports. A handler that keeps the pointer will
    // see later values in it and has to copy what it wants to hold on to.
    m_ProgressVO->progress = progress;
    m_ProgressVO->tips = tips;
    XLogger::Guard([&] { m_OnProgressHandler(m_ProgressVO); });
}

HALCYON_DESCRIBE(ProgressVO) {
    type.ReadOnly("progress", &ProgressVO::progress).ReadOnly("tips", &ProgressVO::tips);
}

HALCYON_DESCRIBE(VersionCheckUpdate) {
    type.Constructor<>()
        .Method("SetProgressHandle", &VersionCheckUpdate::SetProgressHandle)
        .Method("SetCompleteUpdateHandler", &VersionCheckUpdate::SetCompleteUpdateHandler)
        .Method("StartCheckVersion", &VersionCheckUpdate::StartCheckVersion)
        .Property("IsWifi", &SystemUtil::IsWifi);
}

}  // namespace halcyon
