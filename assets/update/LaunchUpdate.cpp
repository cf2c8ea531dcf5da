#include "assets/update/LaunchUpdate.h"

#include "assets/download/SilentDownload.h"
#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/GlobalEventListener.h"

namespace halcyon {

void LaunchUpdate::Start(const Callback<void()>& whenDone) {
    m_WhenDone = whenDone;
    GameConsts::ShowDebug = VersionConfig::ShowDebug;
    GameConsts::NeedVersionCheck = VersionConfig::NeedVersionCheck;
    VersionManager::GetInstance()->InitAppBundleMap();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, 0);
    UpdateLangUtil::Init();
    if (!GameConsts::NeedVersionCheck) return Finish();

    VersionConsts::EntryURLList()->SetUrlList(VersionConfig::EntryURL);
    m_Update = Make<VersionCheckUpdate>();
    m_Update->SetProgressHandle([this](const Ptr<ProgressVO>& progress) { OnProgress(progress); });
    m_Update->SetCompleteUpdateHandler([this] { Finish(); });
    m_Update->StartCheckVersion();
}

void LaunchUpdate::StopListening() {
    if (!m_Update) return;
    m_Update->SetProgressHandle({});
    m_Update->SetCompleteUpdateHandler({});
    m_Update = nullptr;
}

void LaunchUpdate::OnProgress(const Ptr<ProgressVO>& progress) {
    m_Progress = progress;
    GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, progress);
}

void LaunchUpdate::Finish() {
    m_IsDone = true;
    m_Progress->progress = 1;
    m_Progress->tips.clear();
    StopListening();
    std::exchange(m_WhenDone, {})();
}

}  // namespace halcyon
