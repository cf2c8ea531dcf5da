/*
 * Connects a script table to numbered hooks, so that calling one needs no lookup by name. Bind
 * resolves the names once per object, from a list that is parsed once per class, and functions
 * registered by name are kept apart from the hooks.
 */
#include "scripted/windows/BoundScript.h"

#include "engine/object/Type.h"

namespace halcyon {
namespace {

using Names = std::vector<std::pair<std::string, int>>;

const Names& NamesOf(std::string_view hookIds) {
    static std::unordered_map<const char*, Names> known;  // each class has one list
    // The key is the address of the text, not its content, so the list must be a constant that
    // stays in place for the whole run.
    const auto [found, isNew] = known.try_emplace(hookIds.data());
    if (isNew) found->second = ParseIds(hookIds);
    return found->second;
}

}  // namespace

void BoundScript::Bind(Ptr<ScriptTable> script, std::string_view hookIds) {
    m_Table = std::move(script);
    m_Hooks.clear();
    // The position in m_Hooks serves as the hook's number, so the ids must count from 0 without
    // gaps. A missing function keeps its place as null, which Has checks.
    for (const auto& [name, number] : NamesOf(hookIds))
        m_Hooks.push_back(m_Table->GetFunction(name));
}

void BoundScript::Drop() {
    m_Table = nullptr;
    DropHooks();
}

void BoundScript::Register(const std::string& name, const Ptr<ScriptFunction>& function) {
    // On a taken name emplace changes nothing, so the first function stays registered.
    if (!m_Registered.emplace(name, function).second)
        throw Error("There is a registered function " + name + " already");
}

Value BoundScript::CallRegistered(const std::string& name, const Value& parameter) const {
    const auto found = m_Registered.find(name);
    if (found == m_Registered.end()) throw Error("There is no registered function " + name);
    // Local copies keep the table and the function alive if the call destroys this object.
    const Ptr<ScriptTable> table = m_Table;
    const Ptr<ScriptFunction> function = found->second;
    return function->Call<Value>(table, parameter);
}

}  // namespace halcyon
