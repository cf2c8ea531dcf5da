/*
 * Takes a picture of the screen at the end of the frame and hands it to a callback, or saves it
 * and reports its path below the root. Both saving methods go through CaptureAndSave, which gets
 * its picture from GetScreenShot like any other caller. They share the flag g_IsWorking, which is
 * held from the accepted request until its callback has returned.
 */
#include <optional>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/object/Callback.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "framework/log/XLogger.h"
#include "framework/storage/LocalStorageFacade.h"
#include "framework/time/TimeFacade.h"

namespace halcyon {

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

namespace {

const std::string kDirectoryName = "ScreenShot";

bool g_IsWorking = false;

Ptr<Texture> Capture() {
    try {
        return Make<Texture>(Screen::Capture());
    } catch (const Error& error) {
        XLogger::LogError(error.Message());
        return nullptr;
    }
}

void CaptureAndSave(LocalStorageType root, const ScreenShotFacade::WhenSaved& then) {
    // Looks at the flag without taking it, since GetScreenShot takes it and would otherwise refuse
    // this very request. A call that comes while another is at work also creates no folder.
    if (g_IsWorking || !LocalStorageFacade::CreateDirectory(kDirectoryName, root))
        return then(false, std::nullopt);
    ScreenShotFacade::GetScreenShot([root, then](bool isTaken, Ptr<Texture> picture) {
        // The name is made when the picture arrives and is exact to the second. A file that
        // already has it is replaced, because Save is told to overwrite.
        const std::string path =
            kDirectoryName + "/" + Format("ScreenShot_{0: yyyy-MM-dd-HH-mm-ss}.jpg", CalendarTime::Now());
        // isTaken is asked first, as picture is null when it is false.
        if (!isTaken || !LocalStorageFacade::Save(path, picture->EncodeToJPG(), root, true))
            return then(false, std::nullopt);
        if (root == LocalStorageType::Picture) LocalStorageFacade::MarkAsAlbum(path, root);
        then(true, path);
    });
}

}  // namespace

void ScreenShotFacade::GetScreenShot(const WhenTaken& then) {
    // Sets the flag and learns its old value in one step; a refused call leaves it set for the one
    // at work.
    if (std::exchange(g_IsWorking, true)) return then(false, nullptr);
    TimeFacade::CallEndOfFrame([then] {
        XLogger::Guard([&] {
            const Ptr<Texture> picture = Capture();
            then(bool(picture), picture);
        });
        // Cleared after the callback, so a picture asked for from inside it is refused.
        g_IsWorking = false;
    });
}

void ScreenShotFacade::GetScreenShotAndSave(const WhenSaved& then) {
    CaptureAndSave(LocalStorageType::PersistentData, then);
}
void ScreenShotFacade::GetScreenShotAndSaveToAlbum(const WhenSaved& then) {
    CaptureAndSave(LocalStorageType::Picture, then);
}

HALCYON_DESCRIBE(ScreenShotFacade) {
    type.Constant("DirectoryName", kDirectoryName)
        .Method("GetScreenShot", &GetScreenShot)
        .Method("GetScreenShotAndSave", &GetScreenShotAndSave)
        .Method("GetScreenShotAndSaveToAlbum", &GetScreenShotAndSaveToAlbum);
}

}  // namespace halcyon
