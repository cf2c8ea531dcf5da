#pragma once

#include <functional>
#include <string>

/// The thread that reads and writes files in the background, one after the other.
namespace halcyon::FileWorker {

void Add(const std::string& path, std::function<void()> work);
/// Returns when no work on the path, or below it, is left.
void WaitFor(const std::string& path);
void WaitForAll();

}  // namespace halcyon::FileWorker
