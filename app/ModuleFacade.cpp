#include "app/ModuleFacade.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/world/SceneModule.h"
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
