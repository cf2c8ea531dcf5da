/*
 * Keeps the running coroutines in one list and resumes each when its wait is over. Add lists a
 * routine, Begin takes it to its first wait, and Run and RunEndOfFrame carry it on from there.
 * Stopping only marks an entry; DropEnded frees it after the pass, so a routine can stop itself or
 * others while the list is being walked.
 */
#include "engine/scene/Routine.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

struct Running {
    Routine routine;
    int number;
    bool ended = false;
};
// Numbers only grow and are added at the back, so the order holds and Find can search by halves.
// The pointers keep an entry in place when a routine starts another and the vector grows.
std::vector<std::unique_ptr<Running>> g_Running;  // by their numbers
int g_LastNumber = 0;

Running* Find(int number) {
    const auto found =
        std::ranges::lower_bound(g_Running, number, {}, [](const auto& running) { return running->number; });
    return found != g_Running.end() && (*found)->number == number && !(*found)->ended ? found->get()
                                                                                      : nullptr;
}

bool IsOver(const Routine::Waiting& waiting) {
    switch (waiting.kind) {
        case Routine::Waiting::NextFrame:
            // A wait begun in frame 10 holds 10 and is over from frame 11 on.
            return Clock::FrameNumber() > waiting.until;
        case Routine::Waiting::Scaled:
            return Clock::Time() >= waiting.until;
        case Routine::Waiting::Real:
            return Clock::RealTime() >= waiting.until;
        case Routine::Waiting::EndOfFrame:
            // Only RunEndOfFrame resumes these, with a test of its own.
            return false;
        case Routine::Waiting::Condition:
            return (*waiting.isDone)();
    }
    return true;
}

void Step(Running& running) {
    if (!running.routine.Resume()) running.ended = true;
}

/// Resumes those whose wait is over.
template <class Test>
void Pass(const Test& isOver) {
    std::size_t count = g_Running.size();  // routines started meanwhile have had their first step
    for (std::size_t i = 0; i < count; ++i) {
        Running& running = *g_Running[i];
        if (running.ended) continue;
        try {
            if (isOver(running.routine.GetWaiting())) Step(running);
        } catch (...) {
            // A condition that throws ends its own routine; the others still get their turn.
            Log::CurrentException("routine");
            running.ended = true;
        }
    }
    Routines::DropEnded();
}

}  // namespace

void Routine::promise_type::unhandled_exception() {
    Log::CurrentException("routine");
}

Wait::Plain Wait::NextFrame() {
    return {{Routine::Waiting::NextFrame, double(Clock::FrameNumber())}};
}
Wait::Plain Wait::Seconds(double seconds) {
    // The wait keeps the moment of its end: 0.5 seconds asked for at 3.0 are over in the first
    // pass at 3.5 or later.
    return {{Routine::Waiting::Scaled, Clock::Time() + seconds}};
}
Wait::Plain Wait::RealSeconds(double seconds) {
    return {{Routine::Waiting::Real, Clock::RealTime() + seconds}};
}

int Routines::Add(Routine routine) {
    return g_Running.emplace_back(new Running{std::move(routine), ++g_LastNumber})->number;
}
void Routines::Begin(int number) {
    if (Running* running = Find(number)) Step(*running);
}
bool Routines::IsRunning(int number) {
    return Find(number) != nullptr;
}
int Routines::CountRunning() {
    return int(std::ranges::count_if(g_Running, [](const auto& running) { return !running->ended; }));
}
void Routines::Stop(int number) {
    if (Running* running = Find(number)) running->ended = true;
}

void Routines::DropEnded() {
    // Taken out first: what a routine held may start and stop others while it goes.
    for (std::vector<std::unique_ptr<Running>> ended;; ended.clear()) {
        for (auto& running : g_Running)
            if (running->ended) ended.push_back(std::move(running));
        if (ended.empty()) return;
        // The emptied places go before the routines are freed, because Find would follow a null
        // pointer. The loop then looks again for those that were stopped meanwhile.
        std::erase(g_Running, nullptr);
    }
}

void Routines::Run() {
    Pass([](const Routine::Waiting& waiting) { return IsOver(waiting); });
}
void Routines::RunEndOfFrame() {
    Pass([](const Routine::Waiting& waiting) { return waiting.kind == Routine::Waiting::EndOfFrame; });
}

}  // namespace halcyon
