#pragma once

#include <map>
#include <string>

// For those who hunt leaks.
namespace halcyon {

/// All that derives from Object and is in memory: scene objects, components, assets, counted things, and with
/// them the script functions and functors that timers and listeners hold.
int CountLiveObjects();

/// Of those that were made since the first call, which makes every later object dearer.
std::map<std::string, int> CountLiveObjectsByClass();

/// The callbacks in all chains: those of events, of dispatchers and of the lists that run in every frame.
int CountListeners();

}  // namespace halcyon
