#include "engine/app/FrameLoop.h"

#include <array>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/object/CallbackChain.h"
#include "engine/platform/MainThread.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

CallbackChain<>& WorkOf(FramePhase phase) {
    static auto& work = *new std::array<CallbackChain<>, std::size_t(FramePhase::Count)>;
    return work[std::size_t(phase)];
}

void Run(FramePhase phase) {
    try {
        WorkOf(phase)();
    } catch (...) {
        Log::CurrentException("frame");
    }
}

void RunFixedSteps() {
    static double& done = *new double(Clock::Time());
    for (; done + FrameLoop::kFixedStep <= Clock::Time(); done += FrameLoop::kFixedStep) {
        Run(FramePhase::FixedSteps);
        World::RunFixedSteps();
    }
}

}  // namespace

void FrameLoop::Add(FramePhase phase, Callback<void()> work) {
    WorkOf(phase).Add(std::move(work));
}
void FrameLoop::Remove(FramePhase phase, const Callback<void()>& work) {
    WorkOf(phase).Remove(work);
}

void FrameLoop::RunFrame(double step) {
    Clock::Advance(step);
    Run(FramePhase::Events);
    MainThread::RunPosted();
    Run(FramePhase::Pointers);
    RunFixedSteps();
    Run(FramePhase::FrameSteps);
    World::RunFrameSteps();
    World::TimedCalls().Run(Clock::Time());
    Routines::Run();
    Run(FramePhase::TimedCalls);
    Run(FramePhase::LateSteps);
    World::RunLateSteps();
    Run(FramePhase::Layout);
    Run(FramePhase::Rendering);
    Routines::RunEndOfFrame();
    Run(FramePhase::EndOfFrame);
    World::DestroyDoomed();
    Run(FramePhase::Cleanup);
}

}  // namespace halcyon
