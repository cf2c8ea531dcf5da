/*
 * Walks the source tree, paints the pictures that are out of date and writes them as PNG files,
 * creating target folders as needed. The first failure ends the run with 1 and the name of the
 * file being painted; pictures written before it stay, so the next run goes on from there.
 */
#include <cstdio>
#include <filesystem>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "tools/paint/Painter.h"

/// halcyon-paint SOURCE TARGET: paints every *.paint below SOURCE that is newer than its PNG at the same
/// place below TARGET.
int main(int count, char** arguments) {
    using namespace halcyon;
    namespace fs = std::filesystem;
    if (count != 3) return std::fprintf(stderr, "halcyon-paint SOURCE TARGET\n"), 1;
    const fs::path source = arguments[1], target = arguments[2];
    // Lives outside the try block so that the handlers can name it; it is still empty if the walk
    // itself cannot start.
    std::string file;
    try {
        // The program's own age counts as well, so a rebuilt painter paints everything again.
        const auto program = fs::last_write_time(fs::read_symlink("/proc/self/exe"));
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(source)) {
            if (entry.path().extension() != ".paint") continue;
            file = entry.path().string();
            fs::path picture =
                target / entry.path().lexically_relative(source);  // links keep their own place
            picture.replace_extension(".png");
            // The picture has to be strictly newer than both. With source 8 and program 9, a
            // picture of 10 is skipped and one of 9 is painted again.
            if (fs::exists(picture) &&
                fs::last_write_time(picture) > std::max(entry.last_write_time(), program))
                continue;
            fs::create_directories(picture.parent_path());
            Files::Write(picture.string(), EncodePng(Paint(Json::Parse(Files::Read(file), file))));
        }
        return 0;
    } catch (const Error& error) {
        std::fprintf(stderr, "%s: %s\n", file.c_str(), error.Message().c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", file.c_str(), error.what());
    }
    return 1;
}
