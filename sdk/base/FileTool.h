#pragma once

#include <string>

namespace halcyon::pelican {

struct FileTool {
    /// Of a file that ships in the content folder; empty when it cannot be read.
    static std::string ReadStreamingAssetsFile(const std::string& fileName);
};

}  // namespace halcyon::pelican
