#pragma once

// Every setting of the player: its kind, its property of the module, its setter and its getter. Module,
// facade and their names for scripts all come from here; what a setter does stands in SettingModule.cpp.
// clang-format off
#define HALCYON_SETTINGS(X)                                                                        \
    X(int,   LanguageType,              SetLanguageType,              GetLanguageType)              \
    X(int,   GraphicSettingDataType,    SetGraphicSettingDataType,    GetGraphicSettingDataType)    \
    X(int,   FrameRate,                 SetFrame,                     GetFrame)                     \
    X(float, ResolutionScale,           SetResolutionScale,           GetResolutionScale)           \
    X(bool,  AntiAiasingState,          SetAntiAiasingState,          GetAntiAiasingState)          \
    X(bool,  FsrState,                  SetFsrState,                  GetFsrState)                  \
    X(bool,  SceneEffectState,          SetSceneEffectState,          GetSceneEffectState)          \
    X(int,   PlayerCount,               SetPlayerCount,               GetPlayerCount)               \
    X(bool,  OtherPlayerTitleState,     SetOtherPlayerTitleState,     GetOtherPlayerTitleState)     \
    X(bool,  OtherPlayerModelShowState, SetOtherPlayerModelShowState, GetOtherPlayerModelShowState) \
    X(bool,  OtherPlayerEffectState,    SetOtherPlayerEffectState,    GetOtherPlayerEffectShowState) \
    X(bool,  OtherPlayerPetState,       SetOtherPlayerPetState,       GetOtherPlayerPetShowState)

// Those that can be watched: AddOtherPlayerPetStateSettingDataChangedEvent, and Remove... likewise.
#define HALCYON_WATCHED_SETTINGS(X) \
    X(OtherPlayerTitleState)        \
    X(OtherPlayerModelShowState)    \
    X(OtherPlayerEffectState)       \
    X(OtherPlayerPetState)
// clang-format on
