#include "assets/update/LaunchUpdate.h"

#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "framework/events/GlobalEventListener.h"

namespace halcyon {

void LaunchUpdate::Start(const Callback<void()>& whenDone) {
    VersionManager::GetInstance()->InitAppBundleMap();
    GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, 0);
    UpdateLangUtil::Init();
    if (!VersionManager::GetInstance()->NeedCheckVersion()) return whenDone();

    VersionConsts::EntryURLList()->SetUrlList(VersionConfig::EntryURL);
    m_Update->SetProgressHandle([](const Ptr<ProgressVO>& progress) {
        GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, progress);
    });
    m_Update->SetCompleteUpdateHandler(whenDone);
    m_Update->StartCheckVersion();
}

}  // namespace halcyon
