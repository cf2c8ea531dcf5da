#include "sdk/base/FileTool.h"

#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {

std::string FileTool::ReadStreamingAssetsFile(const std::string& fileName) {
    const std::string path = Folders::Get().streamingAssets + "/" + fileName;
    SdkLine("filePath ==== FileName:" + path);
    try {
        return Files::Exists(path) ? Files::Read(path) : std::string();
    } catch (const Error& error) {
        SdkLine("ReadFile Exception:$" + error.Message() + " FileName:" + fileName);
        return {};
    }
}

}  // namespace halcyon::pelican
