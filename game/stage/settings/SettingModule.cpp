/*
 * Connects settings with the code that applies them: the constructor adds the first listeners,
 * which pass a set value on to language, frame rate or camera.
 */
#include "game/stage/settings/SettingModule.h"

#include "engine/app/Application.h"
#include "game/stage/camera/CameraManager.h"
#include "online/platform/LogToServer.h"
#include "ui/hud/UIRoot.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

static void ApplyLanguage(int id) {
    LangFacade::SetLanguageSuffix(id);
    LogToServerUtils::SetLanguage(LangFacade::GetLanguageSuffixById(id));
    UIRoot::GetInstance()->OnLanguageChange();
}

SettingModule::SettingModule() {
    // This setting skips repeats and starts at 0, so setting 0 first calls nothing; FrameRate
    // passes on even an unchanged value.
    LanguageType.onSet.Add(&ApplyLanguage);
    FrameRate.onSet.Add(&Application::SetTargetFrameRate);
    ResolutionScale.onSet.Add([](float scale) { CameraManager::GetInstance()->ChangeRenderScale(scale); });
    AntiAiasingState.onSet.Add([](bool isOn) { CameraManager::GetInstance()->ChangeAntialiasing(isOn); });
    FsrState.onSet.Add([](bool isOn) { CameraManager::GetInstance()->ChangeFSR(isOn); });
    SceneEffectState.onSet.Add([](bool isOn) { CameraManager::GetInstance()->ChangePostProcessing(isOn); });
}

}  // namespace halcyon
