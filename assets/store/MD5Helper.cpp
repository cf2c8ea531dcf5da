/*
 * Computes MD5 digests and lengths of files, with results that also tell of a missing file.
 */
#include "assets/store/MD5Helper.h"

#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"

namespace halcyon {

std::string MD5Helper::HashFileFromPath(const std::string& path) {
    if (!Files::Exists(path)) return {};
    std::ifstream file(path, std::ios::binary);  // piece by piece: bundles can be large
    char piece[1 << 16];
    Digest digest(DigestKind::Md5);
    // The last piece is usually short and makes read fail, so the byte count decides: 70000 bytes
    // come as 65536, then 4464, then 0, which ends the loop.
    while (file.read(piece, sizeof piece), file.gcount() > 0)
        digest.Add({piece, std::size_t(file.gcount())});
    return digest.Finish();
}

int MD5Helper::ComputeFileLength(const std::string& path) {
    std::error_code error;
    const std::uintmax_t length = std::filesystem::file_size(path, error);
    // Larger files are capped at the greatest int; a wrapped length could turn negative and look
    // like an error.
    return error ? -1 : int(std::min<std::uintmax_t>(length, std::numeric_limits<int>::max()));
}

HALCYON_DESCRIBE(MD5Helper) {
    type.Method("HashFileFromPath", &MD5Helper::HashFileFromPath)
        .Method("HashBytes", &MD5Helper::HashBytes)
        .Method("HashString", &MD5Helper::HashString)
        .Method("ComputeFileLength", &MD5Helper::ComputeFileLength);
}

}  // namespace halcyon
