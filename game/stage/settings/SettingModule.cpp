#include "game/stage/settings/SettingModule.h"

#include "engine/app/Application.h"
#include "engine/object/ClassBuilder.h"
#include "game/stage/camera/CameraManager.h"
#include "online/platform/LogToServer.h"
#include "ui/hud/UIRoot.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

void SettingModule::SetLanguageType(int value) {
    if (std::exchange(LanguageType, value) == value) return;
    LangFacade::SetLanguageSuffix(value);
    UIRoot::GetInstance()->OnLanguageChange();
    OnLanguageChanged();
    LogToServerUtils::SetLanguage(LangFacade::GetLanguageSuffixById(value));
}

void SettingModule::SetFrame(int value) {
    FrameRate = value;
    Application::SetTargetFrameRate(value);
}

void SettingModule::SetResolutionScale(float value) {
    ResolutionScale = value;
    CameraManager::GetInstance()->ChangeRenderScale(value);
}
void SettingModule::SetAntiAiasingState(bool value) {
    AntiAiasingState = value;
    CameraManager::GetInstance()->ChangeAntialiasing(value);
}
void SettingModule::SetFsrState(bool value) {
    FsrState = value;
    CameraManager::GetInstance()->ChangeFSR(value);
}
void SettingModule::SetSceneEffectState(bool value) {
    SceneEffectState = value;
    CameraManager::GetInstance()->ChangePostProcessing(value);
}
void SettingModule::SetGraphicSettingDataType(int value) {
    GraphicSettingDataType = value;
}
void SettingModule::SetPlayerCount(int value) {
    PlayerCount = value;
}

#define X(Name)                                 \
    void SettingModule::Set##Name(bool value) { \
        Name = value;                           \
        On##Name##Changed(value);               \
    }
HALCYON_WATCHED_SETTINGS(X)
#undef X

HALCYON_DESCRIBE(SettingModule) {
#define X(Kind, Name, Set, Get)                \
    type.Property(#Name, &SettingModule::Name) \
        .Method(#Set, &SettingModule::Set)     \
        .Method(#Get, &SettingModule::Get);
    HALCYON_SETTINGS(X)
#undef X
#define X(Name)                                                                                            \
    type.Method("Add" #Name "SettingDataChangedEvent", &SettingModule::Add##Name##SettingDataChangedEvent) \
        .Method("Remove" #Name "SettingDataChangedEvent",                                                  \
                &SettingModule::Remove##Name##SettingDataChangedEvent);
    HALCYON_WATCHED_SETTINGS(X)
#undef X
}

}  // namespace halcyon
