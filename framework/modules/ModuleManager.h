#pragma once

#include "engine/core/OrderedMap.h"
#include "framework/modules/BaseModule.h"

namespace halcyon {

/// Modules by name, in the order in which they were registered.
class ModuleManager final : public Counted {
    HALCYON_CLASS(ModuleManager, Counted)
public:
    static ModuleManager& OfGame();  ///< empty until the scripts have called ModuleFacade.InitModule

    /// A name that is taken is an Error; the first module stays.
    void AddModule(const std::string& name, Ptr<BaseModule> module);
    void RemoveModule(const std::string& name);
    Ptr<BaseModule> GetModule(std::string_view name) const;
    BaseModule* FindModule(const Type& type) const;

    /// Those that were not initialised yet. An exception ends the walk and reaches the caller.
    void InitModule();

private:
    OrderedMap<std::string, Ptr<BaseModule>> m_Modules;
};

/// The game's module of that class; nothing before the modules are made.
template <class T>
Ptr<T> Module() {
    return Ptr<T>(static_cast<T*>(ModuleManager::OfGame().FindModule(T::StaticType())));
}

}  // namespace halcyon
