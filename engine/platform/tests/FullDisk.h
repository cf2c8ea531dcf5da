#pragma once

#include <filesystem>
#include <string>
#include <unistd.h>

#include "engine/platform/Files.h"

namespace halcyon {

/// The next files that this process writes to the path find the disk full: the temporary names that they will
/// have lead to a device that always is.
inline void FillDisk(const std::string& path) {
    const FileWriter writer(path);
    const std::string begin = path + "." + std::to_string(getpid()) + ".";
    int last = 0;
    for (const auto& file : std::filesystem::directory_iterator(std::filesystem::path(path).parent_path()))
        if (const std::string name = file.path(); name.starts_with(begin))
            last = std::stoi(name.substr(begin.size()));
    for (int i = 1; i <= 100; ++i)
        std::filesystem::create_symlink("/dev/full", begin + std::to_string(last + i) + ".part");
}

}  // namespace halcyon
