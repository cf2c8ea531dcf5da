#include "app/ModuleFacade.h"

#include "engine/object/ClassBuilder.h"
#include "game/graph/plot/PlotModule.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/yard/YardModule.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/BuffModule.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/HouseEnterModule.h"
#include "game/play/world/InstanceWatchModule.h"
#include "game/play/world/InteractiveModule.h"
#include "game/play/world/SceneDropModule.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/SelectorModule.h"
#include "game/stage/audio/AudioModule.h"
#include "game/stage/audio/UiMusicModule.h"
#include "game/stage/settings/SettingModule.h"

namespace halcyon {
namespace {

template <class T>
Ptr<BaseModule> Create() {
    return Make<T>();
}

/// In its hooks a module finds all others, but only those above it are initialised.
constexpr struct {
    const char* name;
    Ptr<BaseModule> (*create)();
} kModules[] = {
    {"ActorModule", Create<EntityModule>},
    {"SceneModule", Create<SceneModule>},
    {"BattleModule", Create<BattleModule>},
    {"BuffModule", Create<BuffModule>},
    {"SceneDropModule", Create<SceneDropModule>},
    {"SelectorModule", Create<SelectorModule>},
    {"InteractiveModule", Create<InteractiveModule>},
    {"HomeBuildModule", Create<HomeBuildModule>},
    {"AutoPathModule", Create<AutoPathModule>},
    {"PlotModule", Create<PlotModule>},
    {"HouseEnterModule", Create<HouseEnterModule>},
    {"AudioModule", Create<AudioModule>},
    {"UiMusicModule", Create<UiMusicModule>},
    {"InstanceWatchModule", Create<InstanceWatchModule>},
    {"YardModule", Create<YardModule>},
    {"SettingModule", Create<SettingModule>},
};

}  // namespace

void ModuleFacade::InitModule() {
    ModuleManager& registry = ModuleManager::OfGame();
    for (const auto& [name, create] : kModules)
        registry.AddModule(name, create());
    registry.InitModule();
}

HALCYON_DESCRIBE(ModuleFacade) {
    type.Property("entityModule", &Module<EntityModule>)
        .Method("InitModule", &ModuleFacade::InitModule)
        .Method("GetModule", &ModuleFacade::GetModule);
}

}  // namespace halcyon
