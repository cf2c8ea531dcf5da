#pragma once

#include "engine/core/Digest.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Digests as bundle lists give them: 32 lower-case hexadecimal digits. That of nothing is the empty text.
class MD5Helper {
    HALCYON_PLAIN(MD5Helper)

    static std::string HashFileFromPath(const std::string& path);  ///< empty for a missing file
    static std::string HashBytes(OptionalText bytes) { return HashString(bytes); }
    static std::string HashString(OptionalText text) {
        return text.empty() ? std::string() : Digest::Of(DigestKind::Md5, text);
    }
    static int ComputeFileLength(const std::string& path);  ///< -1 for a missing file
};

}  // namespace halcyon
