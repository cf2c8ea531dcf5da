/*
 * Leads from the launch screen to the scripts. Entering the state shows the screen and starts the
 * update, which calls OnContentReady when the content can be used. From there CompleteLaunch is
 * reached at once or after a short progress bar, and it moves the GameStateManager on to the Lua
 * state. Progress travels as global events, so this code needs no hold on the bar itself.
 */
#include "app/LaunchState.h"

#include "app/GameStateManager.h"
#include "app/GmUtil.h"
#include "app/UI_Launch.h"
#include "assets/download/SilentDownload.h"
#include "assets/facade/ResFacade.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "assets/update/UI_UpdateTip.h"
#include "engine/app/Application.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/tween/Tweens.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/time/TimeFacade.h"
#include "online/platform/LogToServer.h"
#include "scripted/XUIResourceImpl.h"
#include "ui/dialog/UI_Alert.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

constexpr float kBarSeconds = 0.8f;  // when there is nothing to bring up to date

/// For those who have made the content.
static std::string DescribeDamage() {
    // With an update the fault lies in the published release, otherwise in the local folder, so
    // the text names the place that has to be packed again.
    const VersionManager& version = *VersionManager::GetInstance();
    if (version.HasUpdate())
        return "Release " + version.ServerResVersion() + " from " + version.ServerBundlePath() +
               " has no title screen. Pack it again, and publish that.";
    return "The content in " + Folders::Get().streamingAssets +
           " is damaged. Pack it again, or try --content.";
}

void LaunchState::OnStateEnter() {
    UI_Launch::Show();
    // Kept in a member, so the update lives on after this method has returned.
    m_Update = Make<LaunchUpdate>();
    m_Update->Start({this, &LaunchState::OnContentReady});
}

void LaunchState::OnContentReady() {
    if (const std::string& version = VersionManager::GetInstance()->ServerResVersion(); !version.empty())
        LogToServerUtils::SetServerVersion(version);
    XResourceLoader::ServeAll();
    // With a version check the launch goes on directly. Without one, a tween sends progress from 0
    // to 1 over 0.8 seconds, so the bar still fills.
    if (GameConsts::NeedVersionCheck) return CompleteLaunch();
    const Ptr<Tween> bar = Tweens::Float(0, 1, kBarSeconds, [](float progress) {
        GlobalEventListener::DispatchEvent(GlobalEventDefine::Launch_Progress, progress);
    });
    bar->OnComplete({this, [this] { TimeFacade::CallFrameLater({this, &LaunchState::CompleteLaunch}); }});
}

void LaunchState::CompleteLaunch() {
    // The resource implementation is set before the state changes, because the scripts started by
    // that change may open windows through it. An Error in any of these steps skips the rest.
    try {
        GmUtil::ShowGmTools();
        XUIResource::SetInstance(Make<XUIResourceImpl>());
        GameStateManager::GetInstance()->ChangeState(GameStateName::LuaInitState);
        SilentDownload::GetInstance()->TryStartSilentDownload(
            [] { GlobalEventListener::DispatchEvent(SPlaySLoadEventDefine::SPlaySDownloadComplete); },
            [] { GlobalEventListener::DispatchEvent(SPlaySLoadEventDefine::SPlaySDownloadStatusChange); });
    } catch (const Error& error) {
        // The message is copied into the callback, since the player presses OK long after `error`
        // is gone. Application::Fail then makes Client::Run end with that text.
        XLogger::LogError(std::string("Complete Launch Error:") + error.what());
        UI_Launch::Close();
        XUIManager::OpenWindow("UI_LoginIn");
        // The title's buttons have no scripts behind them, so there is nothing left to do here.
        UI_Alert::ShowCommonOK(error.Message() + "\nThe game will close.", {}, {},
                               [reason = error.Message()](const Value&) { Application::Fail(reason); });
    }
    // Without it the player would see nothing, not even that something is wrong.
    const bool hasLoginWindow =
        bool(ResFacade::LoadPrefabByPath(XUIResourceImpl::PrefabPathOf("UI_LoginIn")));
    // This is checked after success and after a caught Error alike. An update tip on screen
    // already tells the player something, so it is left to stand.
    if (!hasLoginWindow && !UI_UpdateTip::IsShowing()) Application::Fail(DescribeDamage());
}

HALCYON_DESCRIBE(LaunchState) {}

}  // namespace halcyon
