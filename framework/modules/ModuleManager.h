#pragma once

#include "engine/core/OrderedMap.h"
#include "framework/modules/BaseModule.h"
#include "framework/modules/Need.h"

namespace halcyon {

/// The name under which the game's module of that class is registered: its kModuleName, or that of the class.
template <class T>
std::string ModuleNameOf() {
    if constexpr (requires { T::kModuleName; })
        return T::kModuleName;
    else
        return T::StaticType().GetName();
}

/// Modules by name, in the order in which they were registered.
class ModuleManager final : public Counted {
    HALCYON_CLASS(ModuleManager, Counted)
public:
    static ModuleManager& OfGame();  ///< empty until the scripts have called ModuleFacade.InitModule

    /// A name that is taken is an Error; the first module stays.
    void AddModule(const std::string& name, Ptr<BaseModule> module);
    void RemoveModule(const std::string& name);
    template <class T>
    Ptr<T> Add() {
        const Ptr<T> module = Make<T>();
        AddModule(ModuleNameOf<T>(), module);
        return module;
    }
    template <class T>
    void Remove() {
        RemoveModule(ModuleNameOf<T>());
    }
    void Clear();  ///< destroys all, then forgets them

    Ptr<BaseModule> GetModule(std::string_view name) const;
    BaseModule* FindModule(const Type& type) const;

    /// Those that were not initialised yet. An exception ends the walk and reaches the caller.
    void InitModule();

private:
    std::vector<Ptr<BaseModule>> ListModules() const;  // for a walk whose hooks may register others

    OrderedMap<std::string, Ptr<BaseModule>> m_Modules;
};

/// The game's module of that class; nothing before the modules are made.
template <class T>
Ptr<T> Module() {
    return Ptr<T>(static_cast<T*>(ModuleManager::OfGame().FindModule(T::StaticType())));
}

/// One that the caller cannot do without: missing, it is an Error.
template <class T>
T& NeedModule() {
    return Need(Module<T>().Get(), T::StaticType().GetName());
}

}  // namespace halcyon
