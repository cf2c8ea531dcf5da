/*
 * Creates the registry behind ModuleFacade on first use and offers scripts its lookup by name.
 */
#include "framework/modules/ModuleFacade.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

ModuleManager& ModuleFacade::Registry() {
    // The static Ptr owns the registry, so the returned reference holds until static objects are
    // destroyed.
    static const Ptr<ModuleManager> registry = Make<ModuleManager>();
    return *registry;
}

HALCYON_DESCRIBE(ModuleFacade) {
    type.Method("GetModule", &ModuleFacade::GetModule);
}

}  // namespace halcyon
