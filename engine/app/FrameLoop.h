#pragma once

#include "engine/object/Callback.h"

namespace halcyon {

/// A frame, in order. What the engine does in each phase stands in FrameLoop.cpp, top to bottom.
enum class FramePhase {
    Events,    ///< platform events, application notices, posted actions
    Pointers,  ///< pointer events and gestures
    FixedSteps,
    FrameSteps,
    TimedCalls,  ///< timed calls, routines, tweens
    LateSteps,
    Layout,  ///< horizontal, vertical; then canvas meshes
    Rendering,
    EndOfFrame,  ///< the picture is complete
    Cleanup,     ///< deferred destroys
    Count,
};

namespace FrameLoop {

/// Modules of the engine take part in every frame, in the order in which they were added.
void Add(FramePhase phase, Callback<void()> work);
void Remove(FramePhase phase, const Callback<void()>& work);

/// One frame that lasts `step` seconds. Tests run frames one by one.
void RunFrame(double step);

/// Fixed steps last 0.02 s of scaled time; a long frame has several.
constexpr double kFixedStep = 0.02;

}  // namespace FrameLoop
}  // namespace halcyon
