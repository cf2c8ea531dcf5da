#pragma once

#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "game/stage/settings/SettingList.h"

namespace halcyon {

/// The way to the SettingModule. Before that exists, getters answer zero and all else does nothing.
class SettingFacade {
    HALCYON_PLAIN(SettingFacade)
    using Watcher = Callback<void(bool isOn)>;

#define X(Kind, Name, Set, Get)  \
    static void Set(Kind value); \
    static Kind Get();
    HALCYON_SETTINGS(X)
#undef X

#define X(Name)                                                             \
    static void Add##Name##SettingDataChangedEvent(const Watcher& watcher); \
    static void Remove##Name##SettingDataChangedEvent(const Watcher& watcher);
    HALCYON_WATCHED_SETTINGS(X)
#undef X
};

}  // namespace halcyon
