#pragma once

#include <unordered_map>

#include "engine/script/ConvertList.h"

namespace halcyon {

/// The script object behind a window or widget, and those of its functions that the game calls. They are
/// looked up once, when the two are bound; one that is missing has nothing to do.
///
///     struct Function { HALCYON_IDS(OnSetData = 0, OnClick = 1) };     the functions' names, counted from 0
///     m_Script.Call(Function::OnClick, click);                         script:OnClick(click)
class BoundScript {
public:
    void Bind(Ptr<ScriptTable> script, std::string_view hookIds);
    void Drop();
    void DropHooks() { m_Hooks.clear(); }  ///< the object stays, and hears nothing more
    const Ptr<ScriptTable>& GetTable() const { return m_Table; }

    bool Has(int hook) const { return hook < int(m_Hooks.size()) && m_Hooks[hook]; }
    /// A missing function answers the default of its kind.
    template <class R = void, class... A>
    R Call(int hook, const A&... arguments) const {
        if (!Has(hook)) return R();
        const Ptr<ScriptTable> table = m_Table;  // the call may end its owner
        const Ptr<ScriptFunction> function = m_Hooks[hook];
        return function->Call<R>(table, arguments...);
    }

    // Functions that the script offers to others by name.
    /// A taken name is an Error.
    void Register(const std::string& name, const Ptr<ScriptFunction>& function);
    bool HasRegistered(const std::string& name) const { return m_Registered.contains(name); }
    /// An Error when there is none.
    Value CallRegistered(const std::string& name, const Value& parameter) const;

private:
    Ptr<ScriptTable> m_Table;
    std::vector<Ptr<ScriptFunction>> m_Hooks;
    std::unordered_map<std::string, Ptr<ScriptFunction>> m_Registered;
};

}  // namespace halcyon
