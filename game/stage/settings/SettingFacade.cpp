/*
 * Describes the player's settings to scripts, for the module and the facade alike, from one list.
 * AddSettings calls its argument once per setting with a tag and the script names, and the two
 * descriptions at the end turn each call into entries of their own type. A setting added to the
 * list thus appears in both. Settings that scripts cannot watch leave out the last two names.
 */
#include "game/stage/settings/SettingFacade.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

using Settings = SettingModule;

// An empty tag that carries a member pointer in its type, so that the lambdas below can deduce it
// and pass it on as a template argument.
template <auto setting>
struct Of {};

/// What scripts call each setting: the module's property, and the operations of both module and facade.
template <class Add>
void AddSettings(const Add& add) {
    add(Of<&Settings::LanguageType>(), "LanguageType", "SetLanguageType", "GetLanguageType",
        "AddLanguageTypeSettingDataChangedEvent", "RemoveLanguageTypeSettingDataChangedEvent");
    add(Of<&Settings::GraphicSettingDataType>(), "GraphicSettingDataType", "SetGraphicSettingDataType",
        "GetGraphicSettingDataType");
    // Names are written out because they follow no fixed pattern: FrameRate goes with SetFrame and
    // GetFrame.
    add(Of<&Settings::FrameRate>(), "FrameRate", "SetFrame", "GetFrame");
    add(Of<&Settings::ResolutionScale>(), "ResolutionScale", "SetResolutionScale", "GetResolutionScale");
    add(Of<&Settings::AntiAiasingState>(), "AntiAiasingState", "SetAntiAiasingState", "GetAntiAiasingState");
    add(Of<&Settings::FsrState>(), "FsrState", "SetFsrState", "GetFsrState");
    add(Of<&Settings::SceneEffectState>(), "SceneEffectState", "SetSceneEffectState", "GetSceneEffectState");
    add(Of<&Settings::PlayerCount>(), "PlayerCount", "SetPlayerCount", "GetPlayerCount");
    add(Of<&Settings::OtherPlayerTitleState>(), "OtherPlayerTitleState", "SetOtherPlayerTitleState",
        "GetOtherPlayerTitleState", "AddOtherPlayerTitleStateSettingDataChangedEvent",
        "RemoveOtherPlayerTitleStateSettingDataChangedEvent");
    add(Of<&Settings::OtherPlayerModelShowState>(), "OtherPlayerModelShowState",
        "SetOtherPlayerModelShowState", "GetOtherPlayerModelShowState",
        "AddOtherPlayerModelShowStateSettingDataChangedEvent",
        "RemoveOtherPlayerModelShowStateSettingDataChangedEvent");
    add(Of<&Settings::OtherPlayerEffectState>(), "OtherPlayerEffectState", "SetOtherPlayerEffectState",
        "GetOtherPlayerEffectShowState", "AddOtherPlayerEffectStateSettingDataChangedEvent",
        "RemoveOtherPlayerEffectStateSettingDataChangedEvent");
    add(Of<&Settings::OtherPlayerPetState>(), "OtherPlayerPetState", "SetOtherPlayerPetState",
        "GetOtherPlayerPetShowState", "AddOtherPlayerPetStateSettingDataChangedEvent",
        "RemoveOtherPlayerPetStateSettingDataChangedEvent");
}

}  // namespace

HALCYON_DESCRIBE(SettingModule) {
    AddSettings([&]<auto setting>(Of<setting>, const char* property, const char* set, const char* get,
                                  const char* watch = nullptr, const char* unwatch = nullptr) {
        // Assigning the property goes through Write, which tells nobody; the method goes through
        // Set. So FrameRate = 30 just stores 30, while SetFrame(30) also reaches
        // Application::SetTargetFrameRate.
        type.Property(property, &Settings::Get<setting>, &Settings::Write<setting>)
            .Method(set, &Settings::Set<setting>)
            .Method(get, &Settings::Get<setting>);
        // The two names come together or not at all, so testing the first is enough.
        if (watch) type.Method(watch, &Settings::Watch<setting>).Method(unwatch, &Settings::Unwatch<setting>);
    });
}
HALCYON_DESCRIBE(SettingFacade) {
    // The property name is ignored: the facade offers methods alone.
    AddSettings([&]<auto setting>(Of<setting>, const char*, const char* set, const char* get,
                                  const char* watch = nullptr, const char* unwatch = nullptr) {
        type.Method(set, Set<setting>).Method(get, Get<setting>);
        if (watch) type.Method(watch, Watch<setting>).Method(unwatch, Unwatch<setting>);
    });
}

}  // namespace halcyon
