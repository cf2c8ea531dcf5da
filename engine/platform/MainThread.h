#pragma once

#include <functional>
#include <memory>

namespace halcyon::MainThread {

/// Runs the action on the main thread in the next frame, never inside this call. From any thread; actions run
/// in the order they were posted. An exception ends its action only.
void Post(std::function<void()> action);

/// The frame loop calls it once a frame. What is posted meanwhile waits for the next call.
void RunPosted();

bool IsCurrent();

/// For a completion that a worker carries along. What it has captured may be counted, so the worker must
/// neither copy nor destroy it: it passes this pointer on, and whoever lets go last, the end comes on the
/// main thread.
template <class Function>
std::shared_ptr<const Function> Keep(Function completion) {
    return {new Function(std::move(completion)), [](const Function* kept) {
                if (IsCurrent())
                    delete kept;
                else
                    Post([kept] { delete kept; });
            }};
}

}  // namespace halcyon::MainThread
