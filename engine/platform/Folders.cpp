#include <cstdlib>
#include <filesystem>

#include "engine/platform/Files.h"

namespace halcyon {
namespace {

std::string Variable(const char* name) {
    const char* const value = std::getenv(name);
    return value ? value : "";
}

Folders FindFolders() {
    const std::string home = Variable("HOME"), data = Variable("XDG_DATA_HOME");
    Folders folders;
    folders.applicationData = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    folders.streamingAssets = folders.applicationData + "/content";
    folders.persistentData = !data.empty()   ? data + "/halcyon"
                             : !home.empty() ? home + "/.local/share/halcyon"
                                             : "halcyon-data";
    folders.pictures = home.empty() ? folders.persistentData : home + "/Pictures";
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
