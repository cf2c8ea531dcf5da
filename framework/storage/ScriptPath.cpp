#include "framework/storage/ScriptPath.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

namespace fs = std::filesystem;

/// With a "/" at its end; empty for no place at all.
std::string FollowLinks(const fs::path& path) {
    std::error_code error;
    const fs::path full = fs::weakly_canonical(path, error);
    return error || full.empty() ? fs::path() : full / "";
}

std::vector<std::string> OpenFolders() {
    std::error_code error;  // where there are no temporary files, the others are open all the same
    return {Folders::Get().persistentData, Folders::Get().pictures, fs::temp_directory_path(error)};
}

/// What is checked is what will be used: a path with ".." may lead elsewhere once its folders are there.
std::string Find(const std::string& path, const std::vector<std::string>& folders) {
    std::error_code error;
    const fs::path plain = fs::absolute(path, error).lexically_normal();
    const std::string full = FollowLinks(plain);
    const auto holds = [&](const std::string& folder) {
        const std::string root = FollowLinks(folder);
        return !root.empty() && full.starts_with(root);
    };
    if (std::ranges::none_of(folders, holds)) throw Error("Scripts may not use \"" + path + "\"");
    return plain;
}

}  // namespace

std::string ScriptPath(const std::string& path) {
    return Find(path, OpenFolders());
}

std::string ScriptPathToRead(const std::string& path) {
    std::vector<std::string> folders = OpenFolders();
    folders.push_back(Folders::Get().streamingAssets);
    return Find(path, folders);
}

}  // namespace halcyon
