#pragma once

#include "scripted/LuaScriptManager.h"

namespace halcyon {

/// How the game's classes reach their scripts.
class LuaFacade {
    HALCYON_PLAIN(LuaFacade)

    /// A new object of the class that the module defines.
    static Ptr<ScriptTable> NewTable(const std::string& modulePath) {
        return LuaScriptManager::GetInstance()->NewInstance(modulePath);
    }
    /// The module's own table.
    static Ptr<ScriptTable> GetTable(const std::string& modulePath) {
        return LuaScriptManager::GetInstance()->GetTable(modulePath);
    }
    /// Nothing when the table has none of that name.
    static Ptr<ScriptFunction> GetFunction(const Ptr<ScriptTable>& table, const std::string& name) {
        return LuaScriptManager::GetInstance()->GetLuaFunction(table, name);
    }
};

}  // namespace halcyon
