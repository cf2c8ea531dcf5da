#include "assets/update/LaunchUpdate.h"

#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "engine/app/Application.h"
#include "engine/core/Error.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "sdk/base/Localize.h"

namespace halcyon {

void LaunchUpdate::Start(const Callback<void()>& whenDone) {
    try {
        VersionManager::GetInstance()->InitAppBundleMap();
    } catch (const Error& error) {
        return Application::Fail(error.Message() + ". Try --data.");
    }
    GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, 0);
    UpdateLangUtil::Init();
    // The service's failures are told in the player's language, too, not in that of his system.
    XLogger::Guard([] { pelican::Localize::SetLanguage(UpdateLangUtil::GetCurrentLangKey()); });
    const bool isChecked = VersionManager::GetInstance()->NeedCheckVersion();
    // A build that checks nothing may well have no account service.
    if (isChecked || !VersionConfig::EntryURL.empty())
        VersionConsts::EntryURLList()->SetUrlList(VersionConfig::EntryURL);
    if (!isChecked) return whenDone();

    m_Update->SetProgressHandle([](const Ptr<ProgressVO>& progress) {
        GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, progress);
    });
    m_Update->SetCompleteUpdateHandler(whenDone);
    m_Update->StartCheckVersion();
}

}  // namespace halcyon
