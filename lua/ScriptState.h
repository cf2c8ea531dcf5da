#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/script/ConvertList.h"

namespace halcyon {

class Bridge;

/// A Lua state whose scripts know all described classes (see ClassBuilder.h). Main thread only.
///
///     Vector3(1, 2, 3)  XUIManager.Instance  Mood.Happy  -- classes are global tables
///     slider.value = 5  slider:SetValue(5)               -- unknown members read as nil and refuse writes
///     slider.onClick = f  slider.Changed:AddListener(f)  -- callback slots, cleared by nil; events
///     slider.IsFull  slider:IsFull()  slider:value()     -- what only answers may be read or called
///     list[0]  #list  for i, item in pairs(list) do      -- our lists count from 0, tables from 1
///     local ok, width = box:Measure()                    -- what a function gives back by reference
///     ObjectIsNull(slider)                               -- a destroyed object takes all calls in silence
///
/// Functions and tables that were handed out live on when the state closes, and do nothing from then on. It
/// must not close while a script runs.
class ScriptState {
public:
    ScriptState();
    ~ScriptState();
    static ScriptState* Current();  ///< the client's; null without one

    /// For those who ship scripts and do not run them: what is no Lua is an Error, "line 5: ...".
    static void CheckSyntax(std::string_view text);
    /// Runs a text and answers its first result. The chunk's name stands in error messages: "name:12: ...".
    Value Run(std::string_view text, const std::string& chunkName);
    /// For the developer's own scripts: unlike those of the game they may leave it, with `io` and the like.
    Ptr<ScriptRoutine> StartRoutine(std::string_view text, const std::string& chunkName);

    /// Answers the text of the module that a script requires, or nothing. It may rewrite the path, which then
    /// names the chunk. It is asked before all others, which find no files.
    using Searcher = Callback<std::optional<std::string>(std::string& path)>;
    void SetSearcher(Searcher searcher);
    /// What `require` gives for a name without asking the searcher.
    void AddModule(const std::string& name, const Ptr<ScriptTable>& module);

    Value GetGlobal(const std::string& name);
    /// A Callback becomes a function; a Callback<void(ScriptStack&)> reads its arguments itself.
    void SetGlobal(const std::string& name, const Value& value);
    Ptr<ScriptTable> NewTable();

    void CollectGarbage();  ///< all of it
    double GetMemory();     ///< in kilobytes

private:
    Searcher m_Searcher;
    std::shared_ptr<Bridge> m_Bridge;
    Ptr<ScriptTable> m_Globals, m_DeveloperGlobals;
};

}  // namespace halcyon
