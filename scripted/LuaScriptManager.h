#pragma once

#include "framework/modules/XSingletonBehavior.h"
#include "lua/ScriptState.h"

namespace halcyon {

/// The game's scripts: one Lua state for the whole run. It is made when it is first needed, and then requires
/// "Core.Base.Class" and "Main", which define the globals `NewInstance` and `GetTable`.
///
/// The text of the module Core.Base.Class is the asset "QuinceLua/Core/Base/Class.lua".
class LuaScriptManager final : public XSingletonBehavior<LuaScriptManager> {
    HALCYON_CLASS(LuaScriptManager, Component)
public:
    ~LuaScriptManager() override;

    // An Error says why there is no such table, also when the start scripts have failed.
    Ptr<ScriptTable> NewInstance(const std::string& modulePath);  ///< a new object of the module's class
    Ptr<ScriptTable> GetTable(const std::string& modulePath);     ///< the module itself, always the same

    /// Nothing when the table has no function of that name.
    Ptr<ScriptFunction> GetLuaFunction(const Ptr<ScriptTable>& table, const std::string& name) const;
    void Require(const std::string& modulePath);
    Ptr<ScriptTable> NewTable() { return m_State.NewTable(); }
    ScriptState& GetMainState() { return m_State; }

    void LuaGC() { m_State.CollectGarbage(); }
    double GetMemory() { return m_State.GetMemory(); }  ///< in kilobytes
    void SaveLoadedLuaList();  ///< writes the modules that were asked for to a file in the data folder

protected:
    void Init() override;
    void OnDestroyed() override;

private:
    using TableSource = Callback<Ptr<ScriptTable>(std::string modulePath)>;

    std::optional<std::string> Load(std::string& modulePath);
    void AddPrinters();
    void RunStartScripts();
    TableSource TakeGlobal(const char* name);
    Ptr<ScriptTable> Ask(const TableSource& source, const char* name, const std::string& modulePath) const;

    ScriptState m_State;
    std::vector<std::string> m_LoadLuaList;
    TableSource m_NewInstanceFunc, m_GetTable;
    Callback<void()> m_DestroyApp;  // the scripts' last word
    std::string m_StartFailure;
};

}  // namespace halcyon
