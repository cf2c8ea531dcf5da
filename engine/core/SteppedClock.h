#pragma once

namespace halcyon::Clock {

/// Before the first frame. From then on the real time and the date move only with the frames, by their steps:
/// for runs that repeat exactly, however fast the machine is. A Stopwatch still tells the true time.
void FollowFrames();

}  // namespace halcyon::Clock
