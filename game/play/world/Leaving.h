#pragma once

namespace halcyon {

// Whatever ends by itself when the player goes stands in one of these two lists.
void EndWhatBelongsToScene();  ///< he leaves the scene, for the next one or for good
void EndWhatBelongsToRole();   ///< he leaves the game; the next one may be another role

}  // namespace halcyon
