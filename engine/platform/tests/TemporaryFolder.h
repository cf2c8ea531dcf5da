/*
 * Makes a folder with a unique name in GoogleTest's temporary directory and removes it with all
 * its content at the end of the scope.
 */
#pragma once

#include <filesystem>
#include <gtest/gtest.h>
#include <stdlib.h>
#include <string>

namespace halcyon {

/// An empty folder that goes with the test.
class TemporaryFolder {
public:
    // mkdtemp replaces the six X in the text's own buffer, so path then holds the real name.
    TemporaryFolder() : path(testing::TempDir() + "halcyon-XXXXXX") { mkdtemp(path.data()); }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }

    // Counts subfolders as well, but not what they contain.
    int CountFiles() const {
        return int(
            std::distance(std::filesystem::directory_iterator(path), std::filesystem::directory_iterator()));
    }

    std::string path;
};

}  // namespace halcyon
