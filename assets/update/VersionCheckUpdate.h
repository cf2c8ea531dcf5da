#pragma once

#include "assets/store/VersionManager.h"
#include "engine/object/ValueList.h"
#include "engine/platform/WebClient.h"

namespace halcyon {

/// How far the update is.
class ProgressVO final : public Counted {
    HALCYON_CLASS(ProgressVO, Counted)
public:
    float progress = 0;  ///< 0…1 of the present phase
    std::string tips;    ///< for the player; may be empty
};

/// Where the update stands. It goes down this list.
enum class UpdateState {
    Idle,
    CheckingVersion,
    LeavingForNewClient,  ///< the end: this client is too old
    FetchingList,
    AskingToDownload,  ///< not on Wi-Fi
    Downloading,
    AskingToStartAgain,  ///< from any of these, when it has failed
    Done,
};

/// Brings the bundles up to the version that the account service announces. Questions to the player appear as
/// UI_UpdateTip and wait for an answer; there is no time-out. After each failure it starts again: what has
/// arrived stays, and the server may have something newer by now.
class VersionCheckUpdate final : public Counted {
    HALCYON_CLASS(VersionCheckUpdate, Counted)
public:
    using ProgressHandler = Callback<void(const Ptr<ProgressVO>& progress)>;

    void SetProgressHandle(ProgressHandler handler) { m_OnProgressHandler = std::move(handler); }
    void SetCompleteUpdateHandler(Callback<void()> handler) { m_CompleteUpdateHandler = std::move(handler); }
    void StartCheckVersion();
    UpdateState GetState() const { return m_State; }

private:
    void TryVersion();
    void OnVersionChecked(const Json& configuration);
    void OnVersionFailed(const std::string& error);
    void StartLoadBundleList();
    void OnListFetched(const WebAnswer& answer);
    void OnListFailed(const std::string& message);
    void CheckBundles();
    void StartDownload();
    void OnDownloading(std::int64_t bytes);
    void OnDownloadFailed();
    void CompleteUpdate();

    void AskToStartAgain(const std::string& message);
    Routine StartAgain();
    void Report(float progress, const std::string& tips);

    UpdateState m_State = UpdateState::Idle;
    int m_ConnectCount = 0;         // how often the version was asked for since the player was
    int m_BundleListLoadCount = 0;  // how often the list
    int m_MirrorsTried = 0;         // for bundles

    std::vector<Ptr<BundleInfo>> m_ToLoadList;
    std::int64_t m_TotalBytesToLoad = 0;
    std::int64_t m_AgreedBytes = 0;    // what the player was ready to download
    std::int64_t m_LastBytesRecv = 0;  // when the speed was last computed
    double m_LastCalcTime = 0;

    const Ptr<ProgressVO> m_ProgressVO = Make<ProgressVO>();
    ProgressHandler m_OnProgressHandler;
    Callback<void()> m_CompleteUpdateHandler;
};

}  // namespace halcyon
