/*
 * Keeps one stopwatch for the whole program, which can be paused and resumed. The total is the
 * time up to the last stop plus, while it runs, the time since the last start.
 */
#include "framework/log/FacadeProfiler.h"

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/FixedMembers.h"

namespace halcyon {
namespace {

Stopwatch g_Watch;
double g_Measured = 0;  // up to the last stop
bool g_IsRunning = false;

double GetSeconds() {
    return g_Measured + (g_IsRunning ? g_Watch.Seconds() : 0);
}

}  // namespace

void FacadeProfiler::ResetWatch() {
    g_Measured = 0;
    g_IsRunning = false;
}
void FacadeProfiler::StartWatch() {
    // Starting a running watch changes nothing; restarting it here would lose the time since its
    // start.
    if (!std::exchange(g_IsRunning, true)) g_Watch.Restart();
}
void FacadeProfiler::StopWatch() {
    // Must come before the flag is cleared, as GetSeconds adds the running part only while it is
    // set.
    g_Measured = GetSeconds();
    g_IsRunning = false;
}
void FacadeProfiler::RestartWatch() {
    ResetWatch();
    StartWatch();
}
std::int64_t FacadeProfiler::GetElapsedMs() {
    return std::int64_t(GetSeconds() * 1000);
}
bool FacadeProfiler::IsWatchRunning() {
    return g_IsRunning;
}

HALCYON_DESCRIBE(FacadeProfiler) {
    type.Method("BeginSample", &NoEffect<Value>)
        .Method("EndSample", &NoEffect<>)
        .Method("ResetWatch", &FacadeProfiler::ResetWatch)
        .Method("StartWatch", &FacadeProfiler::StartWatch)
        .Method("StopWatch", &FacadeProfiler::StopWatch)
        .Method("RestartWatch", &FacadeProfiler::RestartWatch)
        .Method("GetElapsedMs", &FacadeProfiler::GetElapsedMs)
        .Method("IsWatchRunning", &FacadeProfiler::IsWatchRunning);
}

}  // namespace halcyon
