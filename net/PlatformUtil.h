#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Signs addresses of the account service, for those who ask it without its SDK.
class PlatformUtil {
    HALCYON_PLAIN(PlatformUtil)

    static std::string GetSignature(const std::string& address);  ///< empty when the build needs none
    static std::string ComputeSha256Hash(std::string_view text);
};

}  // namespace halcyon
