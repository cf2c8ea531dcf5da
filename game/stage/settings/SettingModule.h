#pragma once

#include "game/stage/settings/SettingList.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// The player's settings while the client runs; the scripts store them. A setter applies its value at once,
/// writing the property does not. Watchers hear of every set, also of the same value.
class SettingModule final : public GameBaseModule {
    HALCYON_CLASS(SettingModule, GameBaseModule)
public:
    using Watcher = Callback<void(bool isOn)>;

#define X(Kind, Name, Set, Get) \
    Kind Name{};                \
    void Set(Kind value);       \
    Kind Get() const {          \
        return Name;            \
    }
    HALCYON_SETTINGS(X)
#undef X

#define X(Name)                                                          \
    CallbackChain<bool> On##Name##Changed;                               \
    void Add##Name##SettingDataChangedEvent(const Watcher& watcher) {    \
        On##Name##Changed.Add(watcher);                                  \
    }                                                                    \
    void Remove##Name##SettingDataChangedEvent(const Watcher& watcher) { \
        On##Name##Changed.Remove(watcher);                               \
    }
    HALCYON_WATCHED_SETTINGS(X)
#undef X

    CallbackChain<> OnLanguageChanged;  ///< after the windows have been refreshed
};

}  // namespace halcyon
