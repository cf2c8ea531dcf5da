#pragma once

#include "engine/object/Type.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {

/// Whom the SDK talks to, and as who.
struct PelicanConfig {
    HALCYON_PLAIN(PelicanConfig)
    static inline std::string Host, AppId;
    static inline std::string Secret;  ///< only signs: it is never sent or logged
};

/// What all requests share.
struct HttpGlobalConfig {
    HALCYON_PLAIN(HttpGlobalConfig)
    static inline int Timeout = 3000;         ///< milliseconds
    static inline std::int64_t TimeDiff = 0;  ///< our clock less the service's
    static inline MaybeText Token;            ///< of the last login
    static inline bool AuditFlag = false;     ///< of the last version detail

    static std::int64_t TsGenerator();        ///< our Unix time in milliseconds, in steps of a second
    static std::int64_t TsGeneratorDiffed();  ///< the service's
    static std::string StrGzip(std::string_view text);  ///< as Base64
    static int JavaStringHashCode(std::string_view text);
};

/// It wraps: the clocks of others may say anything.
constexpr std::int64_t ClockDifference(std::int64_t a, std::int64_t b) {
    return std::int64_t(std::uint64_t(a) - std::uint64_t(b));
}

/// The SDK's own failures. Those of the transport are WebFailures.
struct ErrorId {
    HALCYON_PLAIN(ErrorId)
    enum { ResponseEmpty = -112, HostNotSet = -113, UnknownError = -114, UnFromWithJson = -115 };
};

}  // namespace halcyon::pelican
