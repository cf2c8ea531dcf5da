#include "engine/core/Log.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/Boundary.h"
#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"
#include "engine/core/Format.h"

namespace halcyon {
namespace {

#ifdef NDEBUG
constexpr bool kDebugBuild = false;
#else
constexpr bool kDebugBuild = true;
#endif

constexpr std::array<std::string_view, 5> kPrefixes{"", "Warning: ", "Error: ", "Assertion: ", "Exception: "};
std::array<std::atomic<bool>, 5> g_Shown{kDebugBuild, kDebugBuild, true, true, true};

/// So many different lines wait at most; the early ones tell most. The rest is only printed.
constexpr std::size_t kLongestQueue = 200;

struct Waiting : Log::Entry {
    std::size_t stampLength;
    bool isOfThisFrame = true;
    int repeats = 0;  // within this frame, and not printed yet
};

struct Kept {
    std::vector<Waiting> queue;
    std::vector<std::weak_ptr<const Log::Sink>> sinks;
};
/// Never destroyed: nobody can end a thread that looks up a name, and it may write until the very end.
Kept& GetKept() {
    static Kept& kept = *new Kept;
    return kept;
}
std::mutex g_Mutex;  // for all of it
std::vector<std::string>* g_Watched;
thread_local bool t_IsInSink = false;

void Print(LogKind kind, std::string_view text, std::string_view stack) {
    std::string line(kPrefixes[static_cast<std::size_t>(kind)]);
    line.append(text).append("\n");
    if (!stack.empty()) line.append(stack).append("\n");
    std::fwrite(line.data(), 1, line.size(), stderr);  // one call: lines of several threads don't mix
}

/// The calls of scripts that led to an error, unless they stand below the one before. It remembers their
/// hash, for somebody may write when the thread's objects are gone.
std::string NextScriptCalls() {
    thread_local std::size_t t_Last = 0;
    std::string calls = ScriptStackText();
    if (!calls.empty()) calls.pop_back();
    const std::size_t hash = std::hash<std::string>()(calls);
    return std::exchange(t_Last, hash) == hash ? std::string() : calls;
}

bool IsHeld(const std::weak_ptr<const Log::Sink>& sink) {
    return !sink.expired();
}

/// False for a line that only repeats one of this frame.
bool Queue(LogKind kind, bool isReport, std::string_view text, std::string_view stack,
           std::string_view stamp) {
    const std::lock_guard lock(g_Mutex);
    auto& [queue, sinks] = GetKept();
    const auto same = std::ranges::find_if(queue.rbegin(), queue.rend(), [&](const Waiting& other) {
        return other.kind == kind && other.isReport == isReport &&
               std::string_view(other.text).substr(other.stampLength) == text;
    });
    if (same != queue.rend()) {
        ++same->count;
        if (!std::exchange(same->isOfThisFrame, true)) return true;
        ++same->repeats;
        return false;
    }
    if (kind >= LogKind::Error && g_Watched) g_Watched->emplace_back(text);
    const bool canWait = isReport || kind >= LogKind::Warning || std::ranges::any_of(sinks, IsHeld);
    if (t_IsInSink || !canWait || queue.size() >= kLongestQueue) return true;
    const bool needsStack = kind >= LogKind::Error && !isReport && stack.empty();
    queue.push_back(
        {{kind, isReport, std::string(stamp).append(text), needsStack ? CallStackText() : std::string(stack)},
         stamp.size()});
    return true;
}

}  // namespace

void Log::Write(LogKind kind, std::string_view text, std::string_view stack, std::string_view stamp) {
    if (!g_Shown[static_cast<std::size_t>(kind)]) return;
    if (!Queue(kind, false, text, stack, stamp)) return;
    // A text of several lines tells its own.
    const bool needsCalls = kind >= LogKind::Error && stack.empty() && text.find('\n') == text.npos;
    Print(kind, std::string(stamp).append(text), needsCalls ? NextScriptCalls() : std::string(stack));
}

void Log::Report(LogKind kind, std::string_view text) {
    Queue(kind, true, text, {}, {});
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

std::shared_ptr<const Log::Sink> Log::AddSink(Sink sink) {
    const auto held = std::make_shared<const Sink>(std::move(sink));
    const std::lock_guard lock(g_Mutex);
    std::erase_if(GetKept().sinks, std::not_fn(IsHeld));
    GetKept().sinks.push_back(held);
    return held;
}

void Log::Deliver() {
    std::vector<std::shared_ptr<const Sink>> sinks;
    std::vector<Waiting> entries;
    {
        const std::lock_guard lock(g_Mutex);
        for (Waiting& entry : GetKept().queue) {
            if (entry.repeats && !entry.isReport)
                Print(entry.kind, Format("{0} ({1} more)", entry.text, entry.repeats), {});
            entry.repeats = 0;
            entry.isOfThisFrame = false;
        }
        for (const auto& sink : GetKept().sinks)
            if (const auto held = sink.lock()) sinks.push_back(held);
        if (!sinks.empty()) entries.swap(GetKept().queue);
    }
    t_IsInSink = true;
    for (const Waiting& entry : entries)
        for (const auto& sink : sinks)
            Guarded("log sink", [&] { (*sink)(entry); });
    t_IsInSink = false;
}

ErrorWatch::ErrorWatch() {
    const std::lock_guard lock(g_Mutex);
    g_Watched = &m_Errors;
}

ErrorWatch::~ErrorWatch() {
    const std::lock_guard lock(g_Mutex);
    g_Watched = nullptr;
}

std::vector<std::string> ErrorWatch::GetErrors() const {
    const std::lock_guard lock(g_Mutex);
    return m_Errors;
}

}  // namespace halcyon
