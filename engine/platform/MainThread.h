#pragma once

#include <functional>

namespace halcyon::MainThread {

/// Runs the action on the main thread in the next frame, never inside this call. From any thread; actions run
/// in the order they were posted. An exception ends its action only.
void Post(std::function<void()> action);

/// The frame loop calls it once a frame. What is posted meanwhile waits for the next call.
void RunPosted();

bool IsCurrent();

}  // namespace halcyon::MainThread
