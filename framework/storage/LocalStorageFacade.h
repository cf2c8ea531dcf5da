#pragma once

#include <optional>

#include "engine/object/Type.h"
#include "engine/object/Value.h"

namespace halcyon {

HALCYON_ENUM(LocalStorageType, PersistentData, Picture)

/// Files below the data folder or the player's pictures. An absolute path stays as it is, and so does any
/// path of another type; see ScriptPath for those that are open. What is refused, by the file system too, is
/// logged and answers false.
class LocalStorageFacade {
    HALCYON_PLAIN(LocalStorageFacade)
    using Path = const std::string&;

    static std::string GetFullLocalStoragePath(Path path, LocalStorageType type);
    static bool CreateDirectory(Path path, LocalStorageType type);  ///< with its parents; it may exist

    /// The folder must exist. A file that may not be replaced answers false without a line in the log.
    static bool Save(Path path, std::string_view bytes, LocalStorageType type, bool overwrite);
    static bool ReadStorageFile(Path path, LocalStorageType type, std::optional<Bytes>* bytes);

    // The same on a worker. The callback runs on the main thread, in a later frame.
    static void SaveAsync(Path path, std::string bytes, LocalStorageType type, bool overwrite,
                          const Callback<void(bool isSaved)>& then);
    static void ReadStorageFileAsync(Path path, LocalStorageType type,
                                     const Callback<void(bool isRead, const std::optional<Bytes>&)>& then);

    // A missing file is deleted already.
    static bool DeleteLocalStorageFile(Path path, LocalStorageType type);
    static bool DeleteFileWithFullPath(Path fullPath);

    /// Tells the device's gallery of a new picture. A desktop has none that must be told.
    static void MarkAsAlbum(Path, LocalStorageType) {}
};

}  // namespace halcyon
