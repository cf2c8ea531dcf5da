#include "engine/core/Log.h"

#include <array>
#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"

namespace halcyon {
namespace {

#ifdef NDEBUG
constexpr bool kDebugBuild = false;
#else
constexpr bool kDebugBuild = true;
#endif

constexpr std::array<std::string_view, 5> kPrefixes{"", "Warning: ", "Error: ", "Assertion: ", "Exception: "};
std::array<std::atomic<bool>, 5> g_Shown{kDebugBuild, kDebugBuild, true, true, true};

std::mutex g_Mutex;
std::shared_ptr<const Log::Hook> g_Hook;
std::thread::id g_HookThread;
thread_local bool t_InHook = false;
std::atomic<int> g_Unheard = 0;
std::vector<std::string>* g_Watched;

bool HasStack(LogKind kind) {
    return kind >= LogKind::Error;
}

void Print(LogKind kind, std::string_view text, std::string_view stack) {
    std::string line(kPrefixes[static_cast<std::size_t>(kind)]);
    line.append(text).append("\n");
    if (!stack.empty()) line.append(stack).append("\n");
    std::fwrite(line.data(), 1, line.size(), stderr);  // one call: lines of several threads don't mix
}

void CallHook(LogKind kind, std::string_view text, std::string_view stack) {
    if (t_InHook) return;
    std::shared_ptr<const Log::Hook> hook;
    {
        const std::lock_guard lock(g_Mutex);
        if (std::this_thread::get_id() == g_HookThread) hook = g_Hook;
    }
    if (!hook) {
        if (kind >= LogKind::Warning) ++g_Unheard;
        return;
    }

    struct InHook {
        InHook() { t_InHook = true; }
        ~InHook() { t_InHook = false; }
    } inHook;
    try {
        if (stack.empty() && HasStack(kind))
            (*hook)(text, CallStackText(), kind);
        else
            (*hook)(text, stack, kind);
    } catch (...) {
        Log::CurrentException("log hook");
    }
}

}  // namespace

void Log::Write(LogKind kind, std::string_view text, std::string_view stack) {
    if (!g_Shown[static_cast<std::size_t>(kind)]) return;
    Print(kind, text, stack);
    if (kind >= LogKind::Error) ErrorWatch::Note(text);
    CallHook(kind, text, stack);
}

void Log::CurrentException(std::string_view where) {
    const std::string prefix = where.empty() ? std::string() : std::string(where) + ": ";
    try {
        throw;
    } catch (const halcyon::Error& error) {
        Write(LogKind::Exception, prefix + error.TypeName() + ": " + error.Message(), error.Stack());
    } catch (...) {
        Write(LogKind::Exception, prefix + CurrentExceptionText());
    }
}

void Log::SetShown(LogKind kind, bool shown) {
    g_Shown[static_cast<std::size_t>(kind)] = shown;
}

int Log::CountUnheard() {
    return g_Unheard;
}

void Log::SetHook(Hook hook) {
    const std::lock_guard lock(g_Mutex);
    g_Hook = hook ? std::make_shared<const Hook>(std::move(hook)) : nullptr;
    g_HookThread = std::this_thread::get_id();
}

ErrorWatch::ErrorWatch() {
    const std::lock_guard lock(g_Mutex);
    g_Watched = &m_Errors;
}

ErrorWatch::~ErrorWatch() {
    const std::lock_guard lock(g_Mutex);
    g_Watched = nullptr;
}

void ErrorWatch::Note(std::string_view error) {
    const std::lock_guard lock(g_Mutex);
    if (g_Watched) g_Watched->emplace_back(error);
}

std::vector<std::string> ErrorWatch::GetErrors() const {
    const std::lock_guard lock(g_Mutex);
    return m_Errors;
}

}  // namespace halcyon
