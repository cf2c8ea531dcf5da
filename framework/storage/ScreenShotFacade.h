#pragma once

#include <optional>

#include "engine/object/Callback.h"
#include "engine/object/Type.h"

namespace halcyon {

class Texture;

/// Pictures of the screen, taken at the end of the frame. One at a time: until its callback has ended, others
/// fail at once.
class ScreenShotFacade {
    HALCYON_PLAIN(ScreenShotFacade)
    using WhenTaken = Callback<void(bool isTaken, Ptr<Texture> picture)>;
    using WhenSaved = Callback<void(bool isSaved, const std::optional<std::string>& pathBelowRoot)>;

    static void GetScreenShot(const WhenTaken& then);
    static void GetScreenShotAndSave(const WhenSaved& then);         ///< as JPEG, in the data folder
    static void GetScreenShotAndSaveToAlbum(const WhenSaved& then);  ///< among the player's pictures
};

}  // namespace halcyon
