#pragma once

namespace halcyon {

/// All that derives from Object and is in memory: scene objects, components, assets, counted things, and with
/// them the script functions and functors that timers and listeners hold. For those who hunt leaks.
int CountLiveObjects();

}  // namespace halcyon
