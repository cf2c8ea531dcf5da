#include "assets/update/VersionCheckUpdate.h"

#include "assets/download/BundleDownloader.h"
#include "assets/update/UI_UpdateTip.h"
#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/util/SystemUtil.h"
#include "net/http/XHttpLoader.h"

namespace halcyon {
namespace {

constexpr std::int64_t kLongestList = 64 << 20;
constexpr int kTriesPerAddress = 3;
constexpr int kListAttempts = 3;  // before the player is asked
constexpr double kTextInterval = 0.5;

VersionManager& Version() {
    return *VersionManager::GetInstance();
}

std::string Megabytes(std::int64_t bytes, int decimals) {
    return Text::Fixed(double(bytes) / (1 << 20), decimals);
}

}  // namespace

// ---- The version ----

void VersionCheckUpdate::StartCheckVersion() {
    m_State = UpdateState::CheckingVersion;
    m_ConnectCount = 0;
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
    if (m_ConnectCount < kTriesPerAddress * VersionConsts::EntryURLList()->Count()) {
        XLogger::LogError(error + " 开始重连..." + Text::From(m_ConnectCount));
        return TryVersion();
    }
    XLogger::LogError("VersionCheckError...");
    XLogger::LogError("OnVersionCheckError..." + error);
    Ask(UpdateState::AskingToCheckAgain, error, &VersionCheckUpdate::StartCheckVersion);
}

// ---- The bundle list ----

void VersionCheckUpdate::StartLoadBundleList() {
    ++m_BundleListLoadCount;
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
    XHttpLoader::GetInstance()->HttpGetBytes(address,
                                             {this, [this](float fraction) { Report(fraction, ""); }},
                                             {this, &VersionCheckUpdate::OnListFetched}, kLongestList);
}

void VersionCheckUpdate::OnListFetched(const std::optional<Bytes>& list) {
    std::string error = XFacade::GetLastHttpError();
    bool isTaken = false;
    try {
        if (list) Version().SetServerBundleConfig(list->data);
        isTaken = list && !Version().GetServerBundleInfo().IsEmpty();
    } catch (const Error& refusal) {
        error = refusal.Message();
    }
    if (isTaken) {
        m_BundleListLoadCount = 0;
        Report(0.5f, "");
        return CheckBundles();
    }
    if (!error.empty()) XLogger::LogError(error);
    Version().ServerCDNURLList()->NextURL();
    if (m_BundleListLoadCount < kListAttempts) return StartLoadBundleList();
    Ask(UpdateState::AskingToFetchAgain, UpdateLangUtil::GetString("LoginTips041") + error,
        &VersionCheckUpdate::StartLoadBundleList);
}

// ---- The bundles ----

void VersionCheckUpdate::CheckBundles() {
    m_ToLoadList = Version().CheckUpdateBundleList();
    if (m_ToLoadList.empty()) {
        XLogger::LogEvent("CompleteUpdate NoBundle Need To Load");
        return CompleteUpdate();
    }
    m_TotalBytesToLoad = 0;
    for (const Ptr<BundleInfo>& bundle : m_ToLoadList)
        m_TotalBytesToLoad += bundle->fileSize;
    if (SystemUtil::IsWifi()) return StartDownload();

    m_State = UpdateState::AskingToDownload;
    UI_UpdateTip::Show(UpdateLangUtil::GetString("LoginTips006", {Megabytes(m_TotalBytesToLoad, 1)}),
                       AlertType::Type_OKCancel, "", {this, [this](int answer) {
                                                          if (answer < 1) return Version().QuitGame();
                                                          StartDownload();
                                                      }});
}

void VersionCheckUpdate::StartDownload() {
    m_State = UpdateState::Downloading;
    m_LastCalcTime = Clock::Time();
    const Ref<BundleDownloader> downloader = BundleDownloader::GetInstance();
    downloader->StartDownload(m_ToLoadList);
    downloader->SetChangeCallback({this, &VersionCheckUpdate::OnDownloading},
                                  [](const Ptr<BundleInfo>& bundle) { Version().AddPersistFile(bundle); },
                                  {this, &VersionCheckUpdate::CompleteUpdate},
                                  {this, &VersionCheckUpdate::OnDownloadFailed});
}

void VersionCheckUpdate::OnDownloading(std::int64_t bytes) {
    const double elapsed = Clock::Time() - m_LastCalcTime;
    std::string tips = m_ProgressVO->tips;
    if (elapsed > kTextInterval) {
        const double speed = double(std::max(bytes - m_LastBytesRecv, std::int64_t{0})) / elapsed / 1024;
        m_LastBytesRecv = bytes;
        m_LastCalcTime = Clock::Time();
        tips = UpdateLangUtil::GetString(
            "LoginTips007", {Megabytes(bytes, 2), Megabytes(m_TotalBytesToLoad, 1), Text::Fixed(speed, 1)});
    }
    Report(m_TotalBytesToLoad > 0 ? float(double(bytes) / double(m_TotalBytesToLoad)) : 0, tips);
}

void VersionCheckUpdate::OnDownloadFailed() {
    const bool isDiskFull = BundleDownloader::GetInstance()->IsDiskFull();
    Ask(UpdateState::AskingToContinue,
        UpdateLangUtil::GetString(isDiskFull ? "LoginTips047" : "LoginTips042"),
        &VersionCheckUpdate::ContinueDownload);
}

void VersionCheckUpdate::ContinueDownload() {
    m_State = UpdateState::Downloading;
    BundleDownloader::GetInstance()->ContinueLoadFailBundle();
}

void VersionCheckUpdate::CompleteUpdate() {
    Version().CompleteDownloadBundle();
    m_State = UpdateState::Done;
    XLogger::Guard(std::exchange(m_CompleteUpdateHandler, {}));
}

// ---- What the player sees ----

void VersionCheckUpdate::Ask(UpdateState state, const std::string& message,
                             void (VersionCheckUpdate::*then)()) {
    m_State = state;
    UI_UpdateTip::Show(message, AlertType::Type_OK, UpdateLangUtil::GetString("ConfirmTips003"),
                       {this, [this, then](int) { (this->*then)(); }});
}

void VersionCheckUpdate::Report(float progress, const std::string& tips) {
    m_ProgressVO->progress = progress;
    m_ProgressVO->tips = tips;
    m_OnProgressHandler(m_ProgressVO);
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
