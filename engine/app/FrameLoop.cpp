/*
 * Runs one frame from start to end: the clock moves, input and events are handled, the game's
 * steps run, then come layout, drawing and sound, and at last the cleaning up. The order matters,
 * as later steps work on what earlier ones have left. Fixed steps keep their own count of the time
 * they have covered and catch up with the clock.
 */
#include "engine/app/FrameLoop.h"

#include <algorithm>

#include "engine/asset/Assets.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Boundary.h"
#include "engine/core/Clock.h"
#include "engine/core/Seconds.h"
#include "engine/events/EventSystem.h"
#include "engine/events/Gestures.h"
#include "engine/gui/DebugDraw.h"
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/layout/Layout.h"
#include "engine/platform/MainThread.h"
#include "engine/render/FrameRenderer.h"
#include "engine/scene/FixedStep.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/tween/TweenRunner.h"
#include "engine/ui/Canvas.h"

namespace halcyon {
namespace {

void RunFixedSteps() {
    // Starts at the time of the first call, so time before it is not made up for.
    static double done = Clock::Time();
    // After a long frame about kMostCatchUps steps run at most; older time is dropped, or slow
    // frames would pile up ever more steps.
    done = std::max(done, Clock::Time() - kMostCatchUps * kFixedStep);
    // A rest shorter than a step stays for the next frame.
    for (; done + kFixedStep <= Clock::Time(); done += kFixedStep)
        World::RunFixedSteps();
}

}  // namespace

// This is all that happens in a frame; nothing adds itself elsewhere. An exception ends one line at most.
void FrameLoop::RunFrame(double step, FrameRenderer* renderer) {
    Clock::Advance(step);

    // What has come in
    Guarded("canvas scales", Canvas::NewFrame);
    Guarded("posted actions", MainThread::RunPosted);
    Guarded("input", Input::BeginFrame);
    Guarded("debug GUI", Gui::ClaimTouches);
    Guarded("pointer events", EventSystem::RunFrame);
    Guarded("gestures", Gestures::RunFrame);

    // The game moves on
    Guarded("fixed steps", RunFixedSteps);
    Guarded("frame steps", World::RunFrameSteps);
    Guarded("timed calls", [] { World::TimedCalls().Run(Clock::Time()); });
    Guarded("routines", Routines::Run);
    Guarded("tweens", [] { TweenRunner::Get().Run(); });
    Guarded("late steps", World::RunLateSteps);

    // The picture and the sound
    DrawList* const overlay = renderer ? &renderer->GetOverlay() : nullptr;
    // Comes after the late steps, so what the game changed in this frame is laid out before it is
    // drawn.
    Guarded("layout", Layout::RebuildMarked);
    Guarded("debug GUI", [&] { Gui::RunPasses(overlay); });
    Guarded("debug lines", [&] { DebugDraw::Flush(overlay); });
    // Without a renderer this alone is left out; the GUI passes and debug lines run with a null
    // overlay.
    if (renderer) Guarded("drawing", [&] { renderer->DrawFrame(); });
    Guarded("sound", Mixer::RunFrame);
    Guarded("end of frame", Routines::RunEndOfFrame);

    // Drawing, sound and the end-of-frame routines still find the objects doomed during the frame.
    Guarded("deferred destroys", World::DestroyDoomed);
    Guarded("bundles", Assets::EndFrame);
    Guarded("log", Log::Deliver);
}

}  // namespace halcyon
