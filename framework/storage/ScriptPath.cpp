#include "framework/storage/ScriptPath.h"

#include <filesystem>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

/// With a "/" at its end.
std::string Resolve(const std::filesystem::path& path) {
    std::error_code error;
    std::filesystem::path full = std::filesystem::absolute(path, error);
    if (!error) full = std::filesystem::weakly_canonical(full, error);
    if (error) throw Error("Cannot find \"" + path.string() + "\": " + error.message());
    return full / "";
}

}  // namespace

const std::string& ScriptPath(const std::string& path) {
    const Folders& folders = Folders::Get();
    const std::string full = Resolve(path);
    for (const std::string& open :
         {folders.persistentData, folders.pictures, std::filesystem::temp_directory_path().string()})
        if (full.starts_with(Resolve(open))) return path;
    throw Error("Scripts may not change \"" + path + "\"");
}

}  // namespace halcyon
