#pragma once

#include "online/GameBaseModule.h"

namespace halcyon {

/// A setting of the player: its value, and who hears of every set.
template <class T>
struct Setting {
    using Kind = T;

    void Set(T given) {
        if (std::exchange(value, given) != given || !skipsRepeats) onSet(given);
    }

    bool skipsRepeats = false;
    T value{};
    CallbackChain<T> onSet;
};

/// The player's settings while the client runs; the scripts store them. What applies a setting is the first
/// to hear of it. The operations stand for each of them: `Get<&SettingModule::FrameRate>()`; what scripts
/// call them is listed in SettingFacade.cpp.
class SettingModule final : public GameBaseModule {
    HALCYON_CLASS(SettingModule, GameBaseModule)
    template <auto setting>
    using Kind = typename std::remove_cvref_t<decltype(std::declval<SettingModule&>().*setting)>::Kind;

public:
    SettingModule();

    Setting<int> LanguageType{.skipsRepeats = true}, GraphicSettingDataType, FrameRate, PlayerCount;
    Setting<float> ResolutionScale;
    Setting<bool> AntiAiasingState, FsrState, SceneEffectState;
    Setting<bool> OtherPlayerTitleState, OtherPlayerModelShowState, OtherPlayerEffectState,
        OtherPlayerPetState;

    template <auto setting>
    Kind<setting> Get() const {
        return (this->*setting).value;
    }
    template <auto setting>
    void Set(Kind<setting> value) {
        (this->*setting).Set(value);
    }
    template <auto setting>
    void Write(Kind<setting> value) {  ///< tells nobody
        (this->*setting).value = value;
    }
    template <auto setting>
    void Watch(const Callback<void(Kind<setting>)>& watcher) {
        (this->*setting).onSet.Add(watcher);
    }
    template <auto setting>
    void Unwatch(const Callback<void(Kind<setting>)>& watcher) {
        (this->*setting).onSet.Remove(watcher);
    }
};

}  // namespace halcyon
