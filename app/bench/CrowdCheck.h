#pragma once

namespace halcyon {

class Crowd;

/// Where a crowd stands for the player.
enum class Sight {
    OnScreen,
    BesideScreen,  ///< in the cells around the player: it has models, but no camera sees them
    OutOfView,
};

/// An Error unless the last frame had all that the crowd stands for: its figures, walks, titles, auras and
/// numbers. It must have been there for some seconds.
void CheckCrowd(const Crowd& crowd, Sight sight);

}  // namespace halcyon
