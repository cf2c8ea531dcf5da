#pragma once

#include "framework/modules/ModuleManager.h"

namespace halcyon {

/// The features of the game by name, once the scripts have created them.
class ModuleFacade {
    HALCYON_PLAIN(ModuleFacade)

    /// Nothing when there is none of that name.
    static Ptr<BaseModule> GetModule(std::string_view name) { return Registry().GetModule(name); }
    static ModuleManager& Registry();
};

}  // namespace halcyon
