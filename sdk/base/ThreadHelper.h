#pragma once

#include <functional>

#include "engine/platform/MainThread.h"

namespace halcyon::pelican {

struct ThreadHelper {
    /// At once on the main thread; from others in the next frame.
    static void RunOnMainThread(std::function<void()> action) {
        MainThread::IsCurrent() ? action() : MainThread::Post(std::move(action));
    }
};

struct Tools {
    using DispatchQueue = void (*)(std::function<void()> action);
    /// Only the main thread has one.
    static DispatchQueue GetSynchronizationContext() { return &MainThread::Post; }
};

}  // namespace halcyon::pelican
