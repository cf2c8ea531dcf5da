#include <backtrace.h>
#include <cstdint>

#include "engine/core/Demangle.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

struct Walk {
    backtrace_state* state;
    std::string text;
};

void IgnoreError(void*, const char*, int) {}

void AppendName(void* walk, std::uintptr_t, const char* symbol, std::uintptr_t, std::uintptr_t) {
    if (symbol) static_cast<Walk*>(walk)->text += "  at " + Demangle(symbol) + "\n";
}

int Visit(void* walk, std::uintptr_t address) {
    backtrace_syminfo(static_cast<Walk*>(walk)->state, address, AppendName, IgnoreError, walk);
    return 0;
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
