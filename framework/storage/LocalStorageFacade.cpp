/*
 * Turns a path and a storage type into a full path and does file work there. Reading, writing and
 * deleting go through ScriptPath or ScriptPathToRead, which throw for a place that is closed, and
 * Succeeds turns that Error into a log line and false. The two async methods check the path at
 * once, leave the file work to Files and report through the callback.
 */
#include "framework/storage/LocalStorageFacade.h"

#include <filesystem>
#include <limits>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/platform/MainThread.h"
#include "framework/log/XLogger.h"
#include "framework/storage/ScriptPath.h"

namespace halcyon {
namespace {

// An empty text means success; the background calls report their errors this way.
bool Succeeded(const std::string& error) {
    if (!error.empty()) XLogger::LogError(error);
    return error.empty();
}

template <class Work>
bool Succeeds(const Work& work) {
    // Only an Error becomes false; exceptions of other types pass through to the caller.
    try {
        work();
        return true;
    } catch (const Error& error) {
        XLogger::LogError(error.Message());
        return false;
    }
}

}  // namespace

// A relative path such as a/b.txt lands below the root of its type. The / operator drops the root
// when the path is absolute, and another type leaves the root empty, so in both cases the path
// comes back as it was.
std::string LocalStorageFacade::GetFullLocalStoragePath(Path path, LocalStorageType type) {
    std::filesystem::path root;
    if (type == LocalStorageType::PersistentData) root = Folders::Get().persistentData;
    if (type == LocalStorageType::Picture) root = Folders::Get().pictures;
    return root / path;
}

bool LocalStorageFacade::CreateDirectory(Path path, LocalStorageType type) {
    return Succeeds([&] { Files::MakeFolder(ScriptPath(GetFullLocalStoragePath(path, type))); });
}

bool LocalStorageFacade::Save(Path path, std::string_view bytes, LocalStorageType type, bool overwrite) {
    const std::string file = GetFullLocalStoragePath(path, type);
    return (overwrite || !Files::Exists(file)) && Succeeds([&] { Files::Write(ScriptPath(file), bytes); });
}

bool LocalStorageFacade::ReadStorageFile(Path path, LocalStorageType type, std::optional<Bytes>* bytes) {
    // Cleared first, so that a failed read leaves no old bytes behind. An empty file still gives a
    // value, which tells it from a failure.
    bytes->reset();
    return Succeeds(
        [&] { *bytes = Bytes{Files::Read(ScriptPathToRead(GetFullLocalStoragePath(path, type)))}; });
}

void LocalStorageFacade::SaveAsync(Path path, std::string bytes, LocalStorageType type, bool overwrite,
                                   const Callback<void(bool)>& then) {
    std::string file = GetFullLocalStoragePath(path, type);
    // The variable file is both input and result, and keeps its old value when ScriptPath throws.
    // The refusal is posted instead of called here, so that the callback comes later in this case
    // too.
    if ((!overwrite && Files::Exists(file)) || !Succeeds([&] { file = ScriptPath(file); }))
        return MainThread::Post([then] { then(false); });
    Files::WriteInBackground(file, std::move(bytes),
                             [then](const std::string& error) { then(Succeeded(error)); });
}

void LocalStorageFacade::ReadStorageFileAsync(Path path, LocalStorageType type,
                                              const Callback<void(bool, const std::optional<Bytes>&)>& then) {
    std::string file;
    if (!Succeeds([&] { file = ScriptPathToRead(GetFullLocalStoragePath(path, type)); }))
        return MainThread::Post([then] { then(false, std::nullopt); });
    Files::ReadInBackground(file, [then](std::string bytes, const std::string& error) {
        Succeeded(error) ? then(true, Bytes{std::move(bytes)}) : then(false, std::nullopt);
    });
}

bool LocalStorageFacade::DeleteLocalStorageFile(Path path, LocalStorageType type) {
    return DeleteFileWithFullPath(GetFullLocalStoragePath(path, type));
}
bool LocalStorageFacade::DeleteFileWithFullPath(Path fullPath) {
    // Both ways of deleting end here, so a path built from a type and a full path from a script
    // pass the same check.
    return Succeeds([&] { Files::Delete(ScriptPath(fullPath)); });
}

HALCYON_EXTEND(LocalStorageType) {
    // A number such as 7 matches neither comparison in GetFullLocalStoragePath.
    type.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());  // any other has no root
}

HALCYON_DESCRIBE(LocalStorageFacade) {
    type.Method("GetFullLocalStoragePath", &GetFullLocalStoragePath)
        .Method("CreateDirectory", &CreateDirectory)
        .Method("Save", &Save)
        .Method("SaveAsync", &SaveAsync, nullptr)
        .Method("ReadStorageFile", &ReadStorageFile)
        .Method("ReadStorageFileAsync", &ReadStorageFileAsync)
        .Method("DeleteLocalStorageFile", &DeleteLocalStorageFile)
        .Method("DeleteFileWithFullPath", &DeleteFileWithFullPath)
        .Method("MarkAsAlbum", &MarkAsAlbum);
}

}  // namespace halcyon
