/*
 * Makes an address signature by joining the address, "&" and the configured key and taking the
 * SHA-256 digest of that text; the signature and the bare hash are both described as callable
 * methods.
 */
#include "net/PlatformUtil.h"

#include "engine/core/Digest.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/VersionConfig.h"

namespace halcyon {

std::string PlatformUtil::GetSignature(const std::string& address) {
    if (!VersionConfig::PlatformNeedSign) return {};
    return ComputeSha256Hash(address + "&" + VersionConfig::PlatformSignKey);
}
std::string PlatformUtil::ComputeSha256Hash(std::string_view text) {
    return Digest::Of(DigestKind::Sha256, text);
}

HALCYON_DESCRIBE(PlatformUtil) {
    type.Method("GetSignature", &PlatformUtil::GetSignature)
        .Method("ComputeSha256Hash", &PlatformUtil::ComputeSha256Hash);
}

}  // namespace halcyon
