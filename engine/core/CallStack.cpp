#include <algorithm>
#include <backtrace.h>
#include <cstdint>

#include "engine/core/Demangle.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

/// Naming a function takes time, and scripts that call each other without end stand thousands deep.
constexpr int kMostFunctions = 100;

thread_local std::string (*t_GetScriptStack)() = nullptr;

/// Whoever reads the stack of a message knows that it was logged.
bool IsOfLog(const std::string& function) {
    constexpr std::string_view parts[]{"halcyon::Log::", "halcyon::LogKind", "Logger::"};
    return std::ranges::any_of(parts,
                               [&](std::string_view part) { return function.find(part) != function.npos; });
}

struct Walk {
    backtrace_state* state;
    std::string text;
    int functions = 0;
};

void IgnoreError(void*, const char*, int) {}

void AppendName(void* data, std::uintptr_t, const char* symbol, std::uintptr_t, std::uintptr_t) {
    if (!symbol) return;
    Walk& walk = *static_cast<Walk*>(data);
    const std::string name = Demangle(symbol);
    if (!walk.text.empty() || !IsOfLog(name)) walk.text += "  at " + name + "\n";
}

int Visit(void* data, std::uintptr_t address) {
    Walk& walk = *static_cast<Walk*>(data);
    backtrace_syminfo(walk.state, address, AppendName, IgnoreError, &walk);
    return ++walk.functions == kMostFunctions;  // true ends the walk
}

}  // namespace

std::string CallStackText() {
    static backtrace_state* const state = backtrace_create_state(nullptr, 1, IgnoreError, nullptr);
    Walk walk{state, {}};
    backtrace_simple(state, 1, Visit, IgnoreError, &walk);  // 1: without this function
    std::string text = ScriptStackText() + walk.text;
    if (!text.empty()) text.pop_back();
    return text;
}

std::string ScriptStackText() {
    return t_GetScriptStack ? t_GetScriptStack() : std::string();
}
void SetScriptStack(std::string (*getText)()) {
    t_GetScriptStack = getText;
}

}  // namespace halcyon
