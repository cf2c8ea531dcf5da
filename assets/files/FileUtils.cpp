#include <filesystem>
#include <fstream>
#include <optional>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "engine/platform/FileWorker.h"
#include "engine/platform/Files.h"
#include "framework/storage/ScriptPath.h"

namespace halcyon {

/// Files and folders for scripts: at once, after what was asked for in the background. What answers with a
/// bool has logged the reason for a "false". For the folders that are open see ScriptPath.
class FileUtils {
    HALCYON_PLAIN(FileUtils)

    /// Nothing when it fails, which is logged.
    std::optional<Bytes> GetBytes(const std::string& path) const;
    static Bytes RawReadAllBytes(const std::string& path);
    static std::string GetString(const std::string& path);  ///< empty for an empty path
    static bool IsFileExists(const std::string& path);
    static bool IsDirectoryExist(const std::string& folder);
    static std::string GetFilePath(const std::string& path, const std::string& basePath) {
        return basePath + path;
    }

    static bool WriteFile(const std::string& path, const Bytes& bytes);
    /// A range of the bytes, over the beginning of the file; what lies behind it stays.
    static bool WriteFileRange(const std::string& path, const Bytes& bytes, std::int64_t offset,
                               std::int64_t length);
    static bool DeleteFile(const std::string& path);
    static bool CreateDirectory(const std::string& folder);  ///< with its parents
    static bool DeleteDirectory(const std::string& folder);  ///< with all that is in it
    static void DeleteFiles(const std::string& folder);      ///< all that is in it
    /// Into `to`, which may exist. Without `overwrites`, a file that is there already is an Error.
    static void CopyDirectory(const std::string& from, const std::string& to, bool overwrites);
};

namespace {

template <class Work>
bool Succeeds(const Work& work) {
    try {
        work();
        return true;
    } catch (const Error& error) {
        Log::Error(error.Message());
    } catch (const std::filesystem::filesystem_error& error) {
        Log::Error(error.what());
    }
    return false;
}

}  // namespace

std::optional<Bytes> FileUtils::GetBytes(const std::string& path) const {
    Bytes bytes;
    if (path.empty() || Succeeds([&] { bytes = RawReadAllBytes(path); })) return bytes;
    return std::nullopt;
}
Bytes FileUtils::RawReadAllBytes(const std::string& path) {
    return {Files::Read(ScriptPathToRead(path))};
}
std::string FileUtils::GetString(const std::string& path) {
    return path.empty() ? std::string() : Files::Read(ScriptPathToRead(path));
}

bool FileUtils::IsFileExists(const std::string& path) {
    return Files::Exists(path);
}
bool FileUtils::IsDirectoryExist(const std::string& folder) {
    FileWorker::WaitFor(folder);
    return std::filesystem::is_directory(folder);
}

bool FileUtils::WriteFile(const std::string& path, const Bytes& bytes) {
    return Succeeds([&] { Files::Write(ScriptPath(path), bytes.data); });
}

bool FileUtils::WriteFileRange(const std::string& path, const Bytes& bytes, std::int64_t offset,
                               std::int64_t length) {
    return Succeeds([&] {
        const auto size = std::int64_t(bytes.data.size());
        if (offset < 0 || length < 0 || offset > size || length > size - offset)
            throw Error("The range lies outside the bytes for " + path);
        const std::string ours = ScriptPath(path);
        if (!IsFileExists(ours)) Files::Write(ours, {});
        std::fstream file(ours, std::ios::in | std::ios::out | std::ios::binary);
        file.write(bytes.data.data() + offset, length);
        file.close();
        if (!file) throw Error("Cannot write " + path);
    });
}

bool FileUtils::DeleteFile(const std::string& path) {
    return Succeeds([&] {
        if (const std::string ours = ScriptPath(path); IsFileExists(ours)) Files::Delete(ours);
    });
}
bool FileUtils::CreateDirectory(const std::string& folder) {
    return Succeeds([&] { Files::MakeFolder(ScriptPath(folder)); });
}
bool FileUtils::DeleteDirectory(const std::string& folder) {
    return Succeeds([&] {
        if (const std::string ours = ScriptPath(folder); IsDirectoryExist(ours))
            std::filesystem::remove_all(ours);
    });
}
void FileUtils::DeleteFiles(const std::string& folder) {
    FileWorker::WaitFor(folder);
    for (const auto& entry : std::filesystem::directory_iterator(ScriptPath(folder)))
        std::filesystem::remove_all(entry);
}

void FileUtils::CopyDirectory(const std::string& from, const std::string& to, bool overwrites) {
    using std::filesystem::copy_options;
    FileWorker::WaitFor(from);
    FileWorker::WaitFor(to);
    const std::string source = ScriptPathToRead(from), target = ScriptPath(to);
    Files::MakeFolder(target);
    std::filesystem::copy(
        source, target,
        copy_options::recursive | (overwrites ? copy_options::overwrite_existing : copy_options::none));
}

HALCYON_DESCRIBE(FileUtils) {
    type.Constructor<>()
        .Method("GetBytes", &FileUtils::GetBytes)
        .Method("RawReadAllBytes", &FileUtils::RawReadAllBytes)
        .Method("GetString", &FileUtils::GetString)
        .Method("IsFileExists", &FileUtils::IsFileExists)
        .Method("IsDirectoryExist", &FileUtils::IsDirectoryExist)
        .Method("GetFilePath", &FileUtils::GetFilePath)
        .Method("WriteFile", &FileUtils::WriteFile)
        .Method("WriteFile", &FileUtils::WriteFileRange)
        .Method("DeleteFile", &FileUtils::DeleteFile)
        .Method("CreateDirectory", &FileUtils::CreateDirectory)
        .Method("DeleteDirectory", &FileUtils::DeleteDirectory)
        .Method("DeleteFiles", &FileUtils::DeleteFiles)
        .Method("CopyDirectory", &FileUtils::CopyDirectory);
}

}  // namespace halcyon
