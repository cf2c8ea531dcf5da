#include <SDL.h>
#include <cstdlib>
#include <filesystem>

#include "engine/platform/Files.h"

namespace halcyon {
namespace {

std::string TakeSdlPath(char* path) {
    std::string result = path ? path : std::filesystem::current_path().string();
    SDL_free(path);
    while (result.size() > 1 && result.ends_with('/'))
        result.pop_back();
    return result;
}

Folders FindFolders() {
    Folders folders;
    folders.persistentData = TakeSdlPath(SDL_GetPrefPath("", "halcyon"));
    folders.applicationData = TakeSdlPath(SDL_GetBasePath());
    folders.streamingAssets = folders.applicationData + "/StreamingAssets";
    const char* home = std::getenv("HOME");
    folders.pictures = home ? std::string(home) + "/Pictures" : folders.persistentData;
    return folders;
}

Folders& Current() {
    static Folders folders = FindFolders();
    return folders;
}

}  // namespace

const Folders& Folders::Get() {
    return Current();
}
void Folders::Set(Folders folders) {
    Current() = std::move(folders);
}

}  // namespace halcyon
