/*
 * Keeps the one list of the game's modules and uses it twice: to create them in the registry, and
 * to give scripts a constant for each. A module added to GameModules therefore gets both. Its
 * place in the list is also its place in the order of initialisation.
 */
#include "app/ModuleFacade.h"

#include "engine/object/ClassBuilder.h"
#include "game/graph/plot/PlotModule.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/yard/YardModule.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/BuffModule.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/EntityModule.h"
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

template <class... T>
struct ModuleList {
    // A fold over the comma operator runs from left to right, so modules are added in the order of
    // the list. With BattleModule before BuffModule, the hook of the latter finds the former
    // initialised; swapping them would turn that round.
    static void AddTo(ModuleManager& registry) { (registry.Add<T>(), ...); }
    // The constant is called after the class, and its value is the name under which the registry
    // knows the module.
    template <class Names>
    static void AddTo(ClassBuilder<Names>& names) {
        (names.Constant(T::StaticType().GetName().c_str(), ModuleNameOf<T>()), ...);
    }
};

/// In its hooks a module finds all others, but only those before it are initialised.
using GameModules =
    ModuleList<EntityModule, SceneModule, BattleModule, BuffModule, SceneDropModule, SelectorModule,
               InteractiveModule, HomeBuildModule, AutoPathModule, PlotModule, HouseEnterModule, AudioModule,
               UiMusicModule, InstanceWatchModule, YardModule, SettingModule>;

}  // namespace

void ModuleFacade::InitModule() {
    GameModules::AddTo(ModuleManager::OfGame());
    // A separate pass after all have been added; initialising each as it is added would hide the
    // later ones from its hooks.
    ModuleManager::OfGame().InitModule();
}

/// Under which scripts find the modules.
struct ModuleName {
    // Holds nothing itself: it is the type on which the constants below are hung.
    HALCYON_PLAIN(ModuleName)
};

HALCYON_DESCRIBE(ModuleName) {
    GameModules::AddTo(type);
    type.Constant("SceneGridModule", "SceneGridModule");  // scripts may name it, but there is none
}

HALCYON_DESCRIBE(ModuleFacade) {
    type.Property("entityModule", &Module<EntityModule>)
        .Method("InitModule", &ModuleFacade::InitModule)
        .Method("GetModule", &ModuleFacade::GetModule);
}

}  // namespace halcyon
