/*
 * Tests a ScriptState from both sides: errors and their tracebacks, `require` and its searcher,
 * what scripts can reach, tables, routines, memory and the json module. Most tests run Lua text
 * through the fixture, which names its chunks "test", hence messages such as "test:1: ...". Checks
 * within Lua use assert and `fails`, and a failed one leaves Run as an exception. Checks in C++
 * use ErrorOf to get hold of the message and stack of an Error.
 */
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "lua/ScriptState.h"
#include "lua/tests/LuaTest.h"

namespace halcyon::test {
namespace {

using ScriptStates = LuaTest;

// When nothing is thrown, the answer is an Error with the text "none", so the comparison that
// follows fails and shows it. Exceptions of other types pass through.
Error ErrorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error;
    }
    return Error("none");
}

bool Contains(const std::string& text, const std::string& part) {
    return text.find(part) != text.npos;
}

}  // namespace

TEST_F(ScriptStates, ErrorsBringTheTraceback) {
    const Error error =
        ErrorOf([&] { Run("function inner() error('too bad') end\nfunction outer() inner() end outer()"); });
    EXPECT_EQ(error.TypeName(), "ScriptError");
    EXPECT_EQ(error.Message(), "test:1: too bad");
    EXPECT_TRUE(Contains(error.Stack(), "'inner'") && Contains(error.Stack(), "'outer'")) << error.Stack();
    // An error value need not be a string. A plain table is reported by its type, and one with
    // __tostring by the text that gives.
    EXPECT_TRUE(Contains(ErrorOf([&] { Run("error({})"); }).Message(), "table"));
    const char* object = "error(setmetatable({}, {__tostring = function() return 'object' end}))";
    EXPECT_EQ(ErrorOf([&] { Run(object); }).Message(), "object");
    // Here turning the value into text fails as well, and the outcome must still be a ScriptError.
    const char* badObject = "error(setmetatable({}, {__tostring = function() error('worse') end}))";
    EXPECT_EQ(ErrorOf([&] { Run(badObject); }).TypeName(), "ScriptError");
    EXPECT_TRUE(Contains(ErrorOf([&] { Run("x = = 1"); }).Message(), "test:1: unexpected symbol"));
    // The addition keeps this from being a tail call. `return f()` alone would reuse its frame and
    // loop forever instead of filling the stack.
    EXPECT_TRUE(Contains(ErrorOf([&] { Run("local function f() return f() + 1 end f()"); }).Message(),
                         "stack overflow"));
    // Precompiled Lua chunks begin with these four characters; Run takes only text.
    EXPECT_TRUE(Contains(ErrorOf([&] { Run("\033Lua"); }).Message(), "attempt to load a binary chunk"));
}

TEST_F(ScriptStates, ExceptionsBecomeScriptErrorsAndBack) {
    // pcall calls Fail directly, so there is no Lua line to name and the message arrives bare. In
    // the next check a Lua function makes the call, and its position comes first.
    Run("local ok, message = pcall(Test.Kennel.Fail, 'no bone'); assert(not ok and message == 'no bone', "
        "message)");
    Run("fails('test:1: no bone', function() Test.Kennel.Fail('no bone') end)");

    // From a script through a callback of ours into a script: the innermost calls stay visible.
    Run("box = Box(); function deep() error('no bone') end");
    const Error error = ErrorOf([&] { Run("box:Load('x', function() deep() end)"); });
    EXPECT_EQ(error.Message(), "test:1: no bone");
    EXPECT_TRUE(Contains(error.Stack(), "'deep'")) << error.Stack();
}

TEST_F(ScriptStates, TheLogSaysWhereTheScriptWas) {
    const LogRecorder listening;
    std::string stack;
    const auto sink = Log::AddSink([&stack](const Log::Entry& entry) { stack = entry.stack; });
    state->SetGlobal("complain", Callback<void()>([] { Log::Error("no bone"); }));
    Run("local function look() complain() end\n\nlook()");
    Log::Deliver();
    EXPECT_TRUE(stack.starts_with("  at look (test:1)\n  at test:3\n  at ")) << stack;
    EXPECT_FALSE(Contains(stack, "Log::")) << stack;
    // No script is running any more, so there is no script stack to show.
    EXPECT_EQ(ScriptStackText(), "");
}

TEST_F(ScriptStates, EndlessRecursionThroughTheEngineIsAnError) {
    // Each round goes through the engine's Load and back into Lua, so native frames pile up along
    // with those of Lua. The recursion must end as an error that pcall can catch.
    Run("box = Box(); fails('stack overflow', function() local function f() box:Load('x', f) end f() end)");
}

TEST_F(ScriptStates, RequireAsksTheSearcherFirst) {
    std::vector<std::string> asked;
    // The name is recorded before the path is rewritten, so `asked` holds what the scripts
    // required. "Core.Class" becomes "Scripts/Core.Class.lua", which the chunk receives as its
    // second argument and which stands in its error messages.
    state->SetSearcher([&asked](std::string& path) -> std::optional<std::string> {
        asked.push_back(path);
        path = "Scripts/" + path + ".lua";
        if (asked.back() == "Bad") return "x = = 1";
        if (asked.back() == "Missing") return std::nullopt;
        return "local name, file = ...; return {name = name, file = file, fail = function() error('here') "
               "end}";
    });
    Run(R"lua(
        local module = require("Core.Class")
        assert(module.name == "Core.Class" and module.file == "Scripts/Core.Class.lua" and require("Core.Class") == module)
        fails("Scripts/Core.Class.lua:1: here", module.fail)
        fails("Scripts/Bad.lua:1: unexpected symbol", function() require("Bad") end)
        fails("no script 'Scripts/Missing.lua'", function() require("Missing") end)
        assert(require("json").encode({1}) == "[1]" and package.path == "" and package.cpath == ""))lua");
    // One entry per name: the second require of "Core.Class" got the stored module, and "json"
    // never reached the searcher.
    EXPECT_EQ(asked, (std::vector<std::string>{"Core.Class", "Bad", "Missing"}));
}

TEST_F(ScriptStates, TheGamesScriptsCannotLeaveIt) {
    const TemporaryFolder folder;
    // The file returns true, so a loader that did reach it would make `leads` answer true.
    Files::Write(folder.path + "/loose.lua", "return true");
    state->SetGlobal("folder", folder.path);
    // `leads` answers true only if the function ends without an error and gives a true value. An
    // error, nil or false all mean that the way is closed. Dumping a function is allowed here;
    // loading the result is what the list below tries.
    Run(R"lua(
        compiled = string.dump(function() return true end)
        function leads(way) local ok, result = pcall(way) return ok and result and true or false end)lua");
    // Each text is the body of a function given to `leads`. Alternatives joined by `or` make an
    // entry fail as soon as one of them exists: `os.execute or os.exit` must find both absent.
    const std::pair<const char*, const char*> waysOut[] = {
        {"commands", "return os.execute or os.exit"},
        {"files",
         "return os.remove or os.rename or os.tmpname or io or package.loaded.io or package.searchpath"},
        {"the files library", "return require('io')"},
        {"scripts from files", "return (loadfile or dofile)(folder .. '/loose.lua')"},
        {"modules from files", "package.path = folder .. '/?.lua' return require('loose')"},
        {"native modules", "package.cpath = folder .. '/?.lua' return require('loose')"},
        {"native code", "return package.loadlib"},
        {"compiled code", "return load(compiled)"},
        {"compiled code by request", "return load(compiled, 'x', 'b')"},
        {"compiled code in pieces",
         "local i = 0 return load(function() i = i + 1 return compiled:sub(i, i) end)"},
        {"a function that is being called",
         R"(local found
            local function look()
                for level = 0, 5 do
                    local call = debug.getinfo(level, 'Sf')
                    if call and call.what == 'C' then found = found or call.func or debug.getlocal(level, 1) end
                end
            end
            load(look)
            debug.sethook(look, 'c')
            load('return 1')
            debug.sethook()
            return found)"},
        {"the registry", "return debug.getregistry"},
        {"what our functions keep",
         "return debug.getupvalue(require, 1) or debug.getmetatable or getmetatable(dog).__name ~= 'Dog' or "
         "getmetatable(Dog).__name ~= 'Dog'"},
        {"other functions' insides", "return debug.setupvalue or debug.upvaluejoin or debug.setlocal"},
    };
    for (const auto& [name, text] : waysOut)
        EXPECT_FALSE(Get<bool>("leads(function() " + std::string(text) + " end)")) << name;

    // The counterpart: what scripts keep must behave as in plain Lua. `load` takes an environment,
    // so `b` is 2, and joins pieces, so "return" and " 8" give 8. Stack levels must be those that
    // the script expects: level 1 is `locals` itself, its second local is `b`, and the traceback
    // has one line for each level that getinfo can see.
    Run(R"lua(
        local f = assert(load("local a = ... return a, b", "name", "t", {b = 2}))
        assert(select(2, f(1)) == 2 and load("return 7")() == 7)
        local piece = coroutine.wrap(function() coroutine.yield("return") coroutine.yield(" 8") end)
        assert(load(piece)() == 8)
        local f, message = load("x = = 1", "=name")
        assert(f == nil and message:find("name:1: unexpected symbol", 1, true), message)
        local function locals(a)
            local b = 2
            assert(debug.getinfo(1, "f").func == locals and debug.getinfo(coroutine.running(), 1, "f").func == locals)
            local depth = 0
            while debug.getinfo(depth + 1) do depth = depth + 1 end
            assert(select(2, debug.traceback():gsub("\n\t", "")) == depth)
            return debug.getlocal(1, 2)
        end
        local name, value = locals(1)
        assert(name == "b" and value == 2 and debug.getlocal(locals, 1) == "a")
        assert(debug.getupvalue(locals, 1) == "_ENV"))lua");
}

TEST_F(ScriptStates, TheDevelopersScriptsMayLeaveIt) {
    const TemporaryFolder folder;
    // Run among the developer's globals, this returns os.remove itself, which the routine then
    // calls with the file's own path.
    Files::Write(folder.path + "/loose.lua", "return io and os.remove");
    state->SetGlobal("folder", folder.path);
    // An error in the routine would come out of Resume and fail the test. `io.stdout` is a
    // userdata of another library, so passing it as the object must give the usual error about the
    // call.
    state
        ->StartRoutine(R"lua(
        assert(io.open(folder .. "/loose.lua"):close() and os.execute and package.loadlib and debug.getregistry())
        assert(load(string.dump(function() return 5 end))() == 5)
        fails("it is called as object:Speak(...)", function() dog.Speak(io.stdout) end)
        dofile(folder .. "/loose.lua")(folder .. "/loose.lua")
        os.mine, mine = 1, os.time())lua",
                       "developer")
        ->Resume();
    // The file is gone, which shows that dofile gave back a working os.remove.
    EXPECT_EQ(folder.CountFiles(), 0);
    // What the developer's script wrote into `os` and the globals is visible to the game's
    // scripts, while `io` still is not.
    Run("assert(os.mine == 1 and mine and not io)");
}

TEST_F(ScriptStates, TablesAreReadAndWritten) {
    Ptr<ScriptTable> table = state->NewTable();
    table->Set("name", "Rex");
    table->Set(1ll << 40, dog);
    table->Set("add", Callback([](int a, int b) { return a + b; }));
    state->SetGlobal("t", table);
    Run(R"lua(
        assert(t.name == "Rex" and t[1 << 40] == dog and t.add(2, 3) == 5)
        for i = 1, 5 do t[i] = i * i end
        setmetatable(t, {__index = {inherited = function() return "yes" end}}))lua");
    EXPECT_EQ(table, Get<Ptr<ScriptTable>>("t"));
    EXPECT_EQ(table->GetLength(), 5);
    EXPECT_EQ(table->GetIntegers(), (std::vector<std::int64_t>{1, 4, 9, 16, 25}));
    // GetItems counts from 0, so index 2 is the third item, 3 * 3.
    EXPECT_EQ(table->GetItems()[2], 9);
    // The lookup follows __index. For "name", which holds a string, GetFunction answers null.
    EXPECT_EQ(table->GetFunction("inherited")->Call<std::string>(), "yes");
    EXPECT_EQ(table->GetFunction("name"), nullptr);
    int entries = 0;
    // Lua allows existing fields to be cleared during a traversal, but not new ones to be added.
    // The 8 entries are "name", 1 << 40, "add" and the squares at 1 to 5; the inherited function
    // is not among them.
    table->ForEach([&](const Value& key, const Value&) {
        table->Set(key, nullptr);
        ++entries;
    });
    EXPECT_EQ(entries, 8);
    EXPECT_EQ(table->Get("name"), nullptr);
    // Lua consults __index only for absent keys, so this relies on "name" having been cleared
    // above.
    Run("setmetatable(t, {__index = function() error('closed') end})");
    EXPECT_THROW(table->Get("name"), Error);
}

TEST_F(ScriptStates, RoutinesWaitAtEachYield) {
    Ptr<ScriptRoutine> routine = state->StartRoutine("step = 1 coroutine.yield() step = 2", "routine");
    // Resume answers true while the routine waits at a yield and false once it has ended. Resuming
    // an ended one again is harmless and gives false.
    EXPECT_TRUE(routine->Resume());
    EXPECT_EQ(Get<int>("step"), 1);
    EXPECT_FALSE(routine->Resume());
    EXPECT_EQ(Get<int>("step"), 2);
    EXPECT_FALSE(routine->Resume());

    routine =
        state->StartRoutine("local function wait() coroutine.yield() error('late') end\nwait()", "routine");
    EXPECT_TRUE(routine->Resume());
    // The error surfaces in the Resume that reaches it, with the routine's own stack. After that
    // the routine counts as ended.
    const Error error = ErrorOf([&] { routine->Resume(); });
    EXPECT_EQ(error.Message(), "routine:1: late");
    EXPECT_TRUE(Contains(error.Stack(), "'wait'")) << error.Stack();
    EXPECT_FALSE(routine->Resume());
}

TEST_F(ScriptStates, CallbacksRunInsideRoutines) {
    // Load calls back through native code, so a callback can run inside the routine but cannot
    // yield from there: Lua refuses to yield across a C call. `order` is global so that it can be
    // read after the routine has ended.
    auto routine = state->StartRoutine(R"lua(
        local box = Box()
        box:Load("x", function() order = "inside" end)
        coroutine.yield()
        fails("attempt to yield across", function() box:Load("x", coroutine.yield) end)
        box:Load("x", function() order = order .. " again" end))lua",
                                       "routine");
    EXPECT_TRUE(routine->Resume());
    // While the routine waits, the state can still run other functions.
    auto plain = Get<Callback<int()>>("function() return 7 end");
    EXPECT_EQ(plain(), 7);
    EXPECT_FALSE(routine->Resume());
    EXPECT_EQ(Get<std::string>("order"), "inside again");
}

TEST_F(ScriptStates, MemoryCanBeCollected) {
    Run("big = string.rep('x', 1 << 20)");
    const double before = state->GetMemory();
    Run("big = nil");
    state->CollectGarbage();
    // The string takes 1 << 20 bytes, which is 1024 kilobytes; asking for a drop of 1000 leaves
    // some room for other changes.
    EXPECT_LT(state->GetMemory(), before - 1000);
}

TEST_F(ScriptStates, JsonKeepsNumbersAndOrder) {
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so it must be read as an integer.
    // 18446744073709551615 is 2^64 - 1 and wraps to -1. When encoding, keys come out sorted, so
    // that the text is the same each time, and a table with a gap, such as one with only 1 and 3,
    // becomes an object with string keys. An empty table becomes "{}". Cycles and extreme depth
    // must end as errors.
    Run(R"lua(
        local json = require("json")
        local text = '{"a":[1,2.5,true,"\\u00e4\\n"],"b":{"id":9007199254740993,"big":18446744073709551615},"c":null}'
        local value = json.decode(text)
        assert(value.a[2] == 2.5 and value.a[4] == "ä\n" and value.b.id == 9007199254740993 and value.b.big == -1)
        assert(value.c == nil and #value.a == 4)
        local cases = {{5, "5"}, {0.5, "0.5"}, {"a\"b", '"a\\"b"'}, {{}, "{}"}, {{1, {x = 1}}, '[1,{"x":1}]'},
            {{c = 1, a = 2, b = 3}, '{"a":2,"b":3,"c":1}'}, {{[3] = 1, [1] = 2}, '{"1":2,"3":1}'}, {nil, "null"}}
        for _, case in ipairs(cases) do assert(json.encode(case[1]) == case[2], json.encode(case[1])) end
        local ring = {}
        ring[1] = ring
        fails("contains itself", function() json.encode(ring) end)
        fails("nested too deeply", function() json.decode(string.rep("[", 1e6) .. string.rep("]", 1e6)) end)
        fails("can be encoded", function() json.encode(print) end)
        fails("JSON", function() json.decode('{"a"') end))lua");
}

}  // namespace halcyon::test
