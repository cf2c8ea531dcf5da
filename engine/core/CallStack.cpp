#include <backtrace.h>
#include <cstdint>

#include "engine/core/Demangle.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

/// Naming a function takes time, and scripts that call each other without end stand thousands deep.
constexpr int kMostFunctions = 100;

struct Walk {
    backtrace_state* state;
    std::string text;
    int functions = 0;
};

void IgnoreError(void*, const char*, int) {}

void AppendName(void* walk, std::uintptr_t, const char* symbol, std::uintptr_t, std::uintptr_t) {
    if (symbol) static_cast<Walk*>(walk)->text += "  at " + Demangle(symbol) + "\n";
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
    if (!walk.text.empty()) walk.text.pop_back();
    return walk.text;
}

}  // namespace halcyon
