/*
 * Measures what one call between scripts and the engine costs, in time and in allocations. The
 * Plain benchmarks use Lua's C interface on a PlainState and give the baseline; the others take
 * the same kind of road through a ScriptState. Each hands Measure a closure and says how many
 * calls one run of it stands for. Setup stays outside that closure, so compiling and opening a
 * state are timed only in OpenState.
 */
#include <benchmark/benchmark.h>
#include <lua.hpp>

#include "engine/core/bench/Allocations.h"
#include "engine/object/ClassBuilder.h"
#include "lua/ScriptState.h"

// Calls between scripts and the engine, each beside the bare cost of Lua's own interface.
namespace halcyon {

class BenchObject final : public Object {
    HALCYON_CLASS(BenchObject, Object)
public:
    double Add(double a, double b) { return a + b; }
    void Listen(Callback<void(int)> listener) { onChanged = std::move(listener); }
    double value = 1;
    Callback<void(int)> onChanged;
};
HALCYON_DESCRIBE(BenchObject) {
    type.Method("Add", &BenchObject::Add)
        .Method("Listen", &BenchObject::Listen)
        .Property("value", &BenchObject::value);
}

namespace {

/// Runs `call` again and again; each one stands for `count` calls of a script.
template <class Call>
void Measure(benchmark::State& state, int count, const Call& call) {
    call();  // scripts learn members at their first use
    // Taken after the warm-up call, so what the first use allocates does not enter the average.
    const std::uint64_t before = CountAllocations();
    for (auto _ : state)
        call();
    // With a count of 1000, 5,000 iterations make 5,000,000 calls, and both counters are per call
    // of the script, not per iteration.
    const double calls = double(state.iterations()) * count;
    state.counters["allocations"] = double(CountAllocations() - before) / calls;
    // An inverted rate is time per call: 1,000,000 calls in 0.1 s show as 100 ns.
    state.counters["per_call"] =
        benchmark::Counter(calls, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

// ---- From scripts to the engine --------------------------------------------------------------------------

constexpr int kLoop = 1000;

/// What a careful binding by hand does: it checks the object and both numbers.
int PlainAdd(lua_State* lua) {
    luaL_checkudata(lua, 1, "Plain");
    lua_pushnumber(lua, luaL_checknumber(lua, 2) + luaL_checknumber(lua, 3));
    return 1;
}

struct PlainState {
    // Leaves the stack empty, which PlainProtectedCall relies on when it uses the indices 1 and 2.
    // The metatable's name must be the one that PlainAdd checks.
    PlainState() {
        lua_newuserdatauv(lua, sizeof(void*), 0);
        luaL_newmetatable(lua, "Plain");
        lua_setmetatable(lua, -2);
        lua_setglobal(lua, "object");
        lua_register(lua, "add", &PlainAdd);
    }
    ~PlainState() { lua_close(lua); }
    lua_State* const lua = luaL_newstate();
};

void PlainFunctionWithTwoNumbers(benchmark::State& state) {
    PlainState plain;
    // The 1000 in the text must equal kLoop, or the cost per call comes out wrong.
    luaL_loadstring(plain.lua, "local object, add = object, add; for i = 1, 1000 do add(object, i, 2) end");
    Measure(state, kLoop, [&] {
        // lua_call pops the function it runs, so each round calls a copy and the compiled chunk
        // stays on top.
        lua_pushvalue(plain.lua, -1);
        lua_call(plain.lua, 0, 0);
    });
}
BENCHMARK(PlainFunctionWithTwoNumbers);

/// Bar for a member with two numbers: 150 ns.
void Member(benchmark::State& state, const char* call) {
    BenchObject object;
    ScriptState scripts;
    scripts.SetGlobal("object", &object);
    // The chunk runs once and answers the loop as a function, which keeps compiling out of the
    // timing. `function_` is made once too, so the Listener case passes the same function every
    // time.
    const Value loop = scripts.Run(
        "local object, function_ = object, function() end; return function() for i = 1, 1000 do " +
            std::string(call) + " end end",
        "loop");
    const auto run = FromValue<Ptr<ScriptFunction>>(loop);
    Measure(state, kLoop, [&] { run->Call(); });
}
BENCHMARK_CAPTURE(Member, WithTwoNumbers, "object:Add(i, 2)");
BENCHMARK_CAPTURE(Member, Property, "local x = object.value");
BENCHMARK_CAPTURE(Member, Listener, "object:Listen(function_)");
BENCHMARK_CAPTURE(Member, NewVector, "local v = Vector3(i, 2, 3)");

// ---- From the engine to scripts --------------------------------------------------------------------------

void PlainProtectedCall(benchmark::State& state) {
    PlainState plain;
    luaL_dostring(plain.lua, "return function(object) end, object");
    Measure(state, 1, [&] {
        // Copies of the function and its argument, since lua_pcall pops both.
        lua_pushvalue(plain.lua, 1);
        lua_pushvalue(plain.lua, 2);
        lua_pcall(plain.lua, 1, 0, 0);
    });
}
BENCHMARK(PlainProtectedCall);

/// Bar: 300 ns.
void HookWithObject(benchmark::State& state) {
    BenchObject object;
    ScriptState scripts;
    const auto hook = FromValue<Ptr<ScriptFunction>>(scripts.Run("return function(object) end", "hook"));
    const Ref<BenchObject> handle = &object;
    Measure(state, 1, [&] { hook->Call(handle); });
}
BENCHMARK(HookWithObject);

void CallbackWithResult(benchmark::State& state) {
    ScriptState scripts;
    const auto callback =
        FromValue<Callback<int(int)>>(scripts.Run("return function(x) return x end", "callback"));
    Measure(state, 1, [&] { benchmark::DoNotOptimize(callback(5)); });
}
BENCHMARK(CallbackWithResult);

void OpenState(benchmark::State& state) {
    // The state also closes within the closure, so the time covers opening and closing.
    Measure(state, 1, [] { ScriptState scripts; });
}
BENCHMARK(OpenState);

}  // namespace
}  // namespace halcyon
