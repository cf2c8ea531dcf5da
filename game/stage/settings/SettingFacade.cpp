#include "game/stage/settings/SettingFacade.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/CallModule.h"
#include "game/stage/settings/SettingModule.h"

namespace halcyon {

#define X(Kind, Name, Set, Get)                 \
    void SettingFacade::Set(Kind value) {       \
        CallModule(&SettingModule::Set, value); \
    }                                           \
    Kind SettingFacade::Get() {                 \
        return CallModule(&SettingModule::Get); \
    }
HALCYON_SETTINGS(X)
#undef X

#define X(Name)                                                                         \
    void SettingFacade::Add##Name##SettingDataChangedEvent(const Watcher& watcher) {    \
        CallModule(&SettingModule::Add##Name##SettingDataChangedEvent, watcher);        \
    }                                                                                   \
    void SettingFacade::Remove##Name##SettingDataChangedEvent(const Watcher& watcher) { \
        CallModule(&SettingModule::Remove##Name##SettingDataChangedEvent, watcher);     \
    }
HALCYON_WATCHED_SETTINGS(X)
#undef X

HALCYON_DESCRIBE(SettingFacade) {
#define X(Kind, Name, Set, Get) type.Method(#Set, &SettingFacade::Set).Method(#Get, &SettingFacade::Get);
    HALCYON_SETTINGS(X)
#undef X
#define X(Name)                                                                                            \
    type.Method("Add" #Name "SettingDataChangedEvent", &SettingFacade::Add##Name##SettingDataChangedEvent) \
        .Method("Remove" #Name "SettingDataChangedEvent",                                                  \
                &SettingFacade::Remove##Name##SettingDataChangedEvent);
    HALCYON_WATCHED_SETTINGS(X)
#undef X
}

}  // namespace halcyon
