#pragma once

#include "framework/modules/ModuleManager.h"

namespace halcyon {

/// The scripts' view of the game's modules. Code finds one with Module<T>().
class ModuleFacade {
    HALCYON_PLAIN(ModuleFacade)

    /// Creates all, then initialises all. Once; a second call is an Error.
    static void InitModule();
    /// Nothing when there is none of that name.
    static Ptr<BaseModule> GetModule(std::string_view name) {
        return ModuleManager::OfGame().GetModule(name);
    }
};

}  // namespace halcyon
