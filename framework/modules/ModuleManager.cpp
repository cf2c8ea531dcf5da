/*
 * Runs the life of the game's modules: they are registered by name, initialised together in that
 * order, looked up by name or class, and destroyed together. Walks that call module hooks go over
 * a copied list, so hooks may change the registry meanwhile.
 */
#include "framework/modules/ModuleManager.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void BaseModule::Init() {
    // The flag is set before the hooks run, so a hook that leads back here does not start them
    // again. A module whose hook throws also counts as initialised.
    if (std::exchange(m_Inited, true)) return;
    OnInit();
    OnRegist();
}

void BaseModule::Destroy() {
    EndCalls();
    OnDestroy();
}

ModuleManager& ModuleManager::OfGame() {
    static auto& registry = *new Ptr<ModuleManager>(Make<ModuleManager>());  // modules last to the very end
    return *registry;
}

void ModuleManager::AddModule(const std::string& name, Ptr<BaseModule> module) {
    if (!module) throw Error("No module to register as " + name);
    if (!m_Modules.Add(name, std::move(module))) throw Error("There is a module " + name + " already");
}
void ModuleManager::RemoveModule(const std::string& name) {
    // Only drops the registry's pointer. Destroy is not called here, unlike in Clear.
    m_Modules.Erase(name);
}
void ModuleManager::Clear() {
    // The copied Ptrs also keep each module alive through its own Destroy, even if a hook removes
    // it from the map.
    for (const Ptr<BaseModule>& module : ListModules())
        module->Destroy();
    m_Modules = {};
}
Ptr<BaseModule> ModuleManager::GetModule(std::string_view name) const {
    const Ptr<BaseModule>* module = m_Modules.Find(name);
    return module ? *module : nullptr;
}
BaseModule* ModuleManager::FindModule(const Type& type) const {
    for (const auto& [name, module] : m_Modules)
        if (&module->GetType() == &type) return module.Get();
    return nullptr;
}

std::vector<Ptr<BaseModule>> ModuleManager::ListModules() const {
    std::vector<Ptr<BaseModule>> modules;
    for (const auto& [name, module] : m_Modules)
        modules.push_back(module);
    return modules;
}

void ModuleManager::InitModule() {
    // Modules registered by a hook are not in this list and wait for the next InitModule. Repeated
    // calls are harmless to the others, since Init runs its hooks once.
    for (const Ptr<BaseModule>& module : ListModules())
        module->Init();
}

HALCYON_DESCRIBE(BaseModule) {
    type.Property("name", &BaseModule::GetName)
        .Method("Init", &BaseModule::Init)
        .Method("Destroy", &BaseModule::Destroy);
}

HALCYON_DESCRIBE(ModuleManager) {
    type.Constructor<>()
        .Method("AddModule", &ModuleManager::AddModule)
        .Method("RemoveModule", &ModuleManager::RemoveModule)
        .Method("GetModule", &ModuleManager::GetModule)
        .Method("InitModule", &ModuleManager::InitModule);
}

}  // namespace halcyon
