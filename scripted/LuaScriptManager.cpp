/*
 * Starts the Lua scripts and gives the game access to their modules. Init sets up the searcher,
 * the printers and the protobuf module before it runs the start scripts, which may need them all.
 * Those scripts define the globals NewInstance and GetTable, and later requests for a table go
 * through these two. An Error during the start is kept instead of leaving Init, and each such
 * request then throws with its message.
 */
#include "scripted/LuaScriptManager.h"

#include "assets/facade/ResFacade.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "framework/log/XLogger.h"
#include "protocol/ProtobufModule.h"

namespace halcyon {

void LuaScriptManager::Init() {
    m_State.SetSearcher([this](std::string& modulePath) { return Load(modulePath); });
    AddPrinters();
    const Ptr<ScriptTable> protobuf = NewTable();
    FillProtobufModule(*protobuf);
    m_State.AddModule("protobuf", protobuf);
    RunStartScripts();
}

LuaScriptManager::~LuaScriptManager() {
    XLogger::Log("~LuaScriptManager");
}

void LuaScriptManager::OnDestroyed() {
    // The hook runs first, while the callbacks are still held. Once NewInstance is emptied below,
    // asking for a new object throws.
    XLogger::Guard([this] { m_DestroyApp(); });
    m_DestroyApp = {};
    m_NewInstanceFunc = {};
}

// ---- Setting up -------------------------------------------------------------------------------------------

std::optional<std::string> LuaScriptManager::Load(std::string& modulePath) {
    // Notes the name as it was asked for, whether or not a script is found.
    m_LoadLuaList.push_back(modulePath);
    // "Core.Base.Class" becomes "Core/Base/Class.lua". An ending already there is removed first,
    // as its dot would turn into a slash: "Main.lua" would end up as "Main/lua.lua". The path is
    // changed in place, so the caller sees the file's name.
    modulePath = Text::Replace(Text::Replace(modulePath, ".lua", ""), ".", "/") + ".lua";
    std::optional<Bytes> script = ResFacade::LoadLuaBytes(modulePath);
    if (!script) return std::nullopt;
    return std::move(script->data);
}

/// printE and printW: as `print`, to the log.
void LuaScriptManager::AddPrinters() {
    using Write = Callback<void(std::string)>;
    // The chunk yields a function that takes a writer and returns a printer, so one piece of Lua
    // serves both globals. It counts with texts.n, which includes nil arguments: printE(nil, 1)
    // writes "nil" and "1" with a tab between.
    const auto makePrinter = FromValue<Callback<Value(Write)>>(m_State.Run(R"lua(
        return function(write)
            return function(...)
                local toText = assert(tostring, "can not get tostring in print:")
                local texts = table.pack(...)
                for i = 1, texts.n do texts[i] = toText(texts[i]) end
                write("LUA: " .. table.concat(texts, "\t"))
            end
        end)lua",
                                                                           "print"));
    m_State.SetGlobal("printE", makePrinter(Write([](const std::string& line) { Log::Error(line); })));
    m_State.SetGlobal("printW", makePrinter(Write([](const std::string& line) { Log::Warning(line); })));
}

void LuaScriptManager::RunStartScripts() {
    try {
        Require("Core.Base.Class");
        Require("Main");
        // The globals can be taken only now, since running the scripts above is what defines them.
        m_NewInstanceFunc = TakeGlobal("NewInstance");
        m_GetTable = TakeGlobal("GetTable");
        if (!m_NewInstanceFunc) XLogger::LogError("初始化 Lua NewInstance 函数失败");
    } catch (const Error& error) {
        // Keeps the first line of the message, or all of it when it has no line break; the full
        // exception goes to the log.
        m_StartFailure = error.Message().substr(0, error.Message().find('\n'));
        Log::CurrentException();
    }
}

LuaScriptManager::TableSource LuaScriptManager::TakeGlobal(const char* name) {
    return FromValue<TableSource>(m_State.GetGlobal(name));
}

// ---- Modules ----------------------------------------------------------------------------------------------

Ptr<ScriptTable> LuaScriptManager::NewInstance(const std::string& modulePath) {
    return Ask(m_NewInstanceFunc, "NewInstance", modulePath);
}
Ptr<ScriptTable> LuaScriptManager::GetTable(const std::string& modulePath) {
    return Ask(m_GetTable, "GetTable", modulePath);
}

Ptr<ScriptTable> LuaScriptManager::Ask(const TableSource& source, const char* name,
                                       const std::string& modulePath) const {
    // Asked first because a failed start can also leave the source empty, and its message tells
    // the cause.
    if (!m_StartFailure.empty()) throw Error("The game's scripts have not started: " + m_StartFailure);
    if (!source) throw Error(std::string("The start scripts have not defined ") + name);
    // An empty table is turned into an error, so callers of NewInstance and GetTable get a table
    // or an exception.
    if (Ptr<ScriptTable> table = source(modulePath)) return table;
    throw Error(std::string(name) + " has no table for " + modulePath);
}

Ptr<ScriptFunction> LuaScriptManager::GetLuaFunction(const Ptr<ScriptTable>& table,
                                                     const std::string& name) const {
    return table ? table->GetFunction(name) : nullptr;
}

void LuaScriptManager::Require(const std::string& modulePath) {
    // Goes through the scripts' own "require", which by Lua's rules runs a module once and then
    // returns the loaded one.
    FromValue<Callback<void(std::string)>>(m_State.GetGlobal("require"))(modulePath);
}

void LuaScriptManager::SaveLoadedLuaList() {
    std::string lines;
    // Writes one quoted path with a comma on each line, in the order the modules were asked for.
    for (const std::string& path : m_LoadLuaList)
        lines += '"' + path + "\",\n";
    Files::Write(Folders::Get().persistentData + "/SaveLoadedLuaList.txt", lines);
}

HALCYON_DESCRIBE(LuaScriptManager) {
    DescribeSingleton(type)
        .Method("NewInstance", &LuaScriptManager::NewInstance)
        .Method("GetTable", &LuaScriptManager::GetTable)
        .Method("GetLuaFunction", &LuaScriptManager::GetLuaFunction)
        .Method("Require", &LuaScriptManager::Require)
        .Method("NewTable", &LuaScriptManager::NewTable)
        .Method("LuaGC", &LuaScriptManager::LuaGC)
        .Method("getMemory", &LuaScriptManager::GetMemory)
        .Method("SaveLoadedLuaList", &LuaScriptManager::SaveLoadedLuaList)
        .Property("destroyApp", &LuaScriptManager::m_DestroyApp);
}

}  // namespace halcyon
