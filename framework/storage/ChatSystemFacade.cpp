#include <filesystem>

#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "framework/storage/LocalStorageFacade.h"

namespace halcyon {

/// The files in which scripts keep what was said in the chat.
class ChatSystemFacade {
    HALCYON_PLAIN(ChatSystemFacade)
    using Storage = LocalStorageFacade;

    static void SaveChatInfo(Storage::Path folder, Storage::Path name, std::string_view bytes,
                             bool overwrite) {
        Storage::CreateDirectory(folder, LocalStorageType::PersistentData);
        Storage::Save(std::filesystem::path(folder) / name, bytes, LocalStorageType::PersistentData,
                      overwrite);
    }

    /// No history yet is no error: false, with empty bytes.
    static bool ReadStorageFile(Storage::Path folder, Storage::Path name, LocalStorageType type,
                                std::optional<Bytes>* bytes) {
        const std::string path = std::filesystem::path(folder) / name;
        *bytes = Bytes{};
        return Files::Exists(Storage::GetFullLocalStoragePath(path, type)) &&
               Storage::ReadStorageFile(path, type, bytes);
    }
};

HALCYON_DESCRIBE(ChatSystemFacade) {
    type.Method("SaveChatInfo", &SaveChatInfo)
        .Method("Save", &Storage::Save)
        .Method("ReadStorageFile", &ReadStorageFile);
}

}  // namespace halcyon
