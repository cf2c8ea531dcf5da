/*
 * Reads installed font files and joins them into the stack that tests and benchmark shape with. A
 * missing file throws an error that names it, rather than letting measurements fail later for no
 * visible reason.
 */
#pragma once

#include <fstream>
#include <iterator>

#include "engine/core/Error.h"
#include "engine/text/FontStack.h"

namespace halcyon {

/// A font of the packages that the build needs anyway.
inline std::shared_ptr<const Font> PackagedFont(const std::string& file, int face = 0) {
    std::ifstream stream("/usr/share/fonts/" + file, std::ios::binary);
    if (!stream) throw Error("Install the font packages: " + file + " is missing");
    return std::make_shared<Font>(std::string(std::istreambuf_iterator<char>(stream), {}), face);
}

/// Latin, Han with Hangul, Thai.
inline FontStack PackagedFonts(std::string language) {
    // Read on the first call and shared by later stacks, which differ in language alone.
    static const std::vector<std::shared_ptr<const Font>> fonts{
        PackagedFont("truetype/noto/NotoSans-Regular.ttf"),
        PackagedFont("opentype/noto/NotoSansCJK-Regular.ttc", 2),
        PackagedFont("truetype/noto/NotoSansThai-Regular.ttf"),
    };
    return FontStack(fonts, std::move(language));
}

}  // namespace halcyon
