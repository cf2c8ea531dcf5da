#pragma once

#include <optional>

#include "engine/object/Type.h"

namespace halcyon {

/// Files and folders for scripts: at once, after what was asked for in the background. What answers with a
/// bool has logged the reason for a "false".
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

}  // namespace halcyon
