#pragma once

#include <cstdlib>
#include <string>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"

namespace halcyon {

/// The bytes of a sound or a video, made as the build makes those of the sample.
inline std::string RenderFormula(const std::string& formula, const std::string& extension) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/rendered" + extension;
    if (std::system(("ffmpeg -nostdin -loglevel error -f lavfi -i \"" + formula + "\" " + file).c_str()) != 0)
        throw Error("ffmpeg cannot render " + formula);
    return Files::Read(file);
}

}  // namespace halcyon
