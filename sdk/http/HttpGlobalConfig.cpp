#include "sdk/http/HttpGlobalConfig.h"

#include "engine/core/Clock.h"
#include "engine/core/Encoding.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon::pelican {

std::int64_t HttpGlobalConfig::TsGenerator() {
    return Clock::UtcSeconds() * 1000;
}
std::int64_t HttpGlobalConfig::TsGeneratorDiffed() {
    return ClockDifference(TsGenerator(), TimeDiff);
}

std::string HttpGlobalConfig::StrGzip(std::string_view text) {
    return ToBase64(Gzip(text));
}

int HttpGlobalConfig::JavaStringHashCode(std::string_view text) {
    std::uint32_t hash = 0;
    for (const char16_t unit : Text::ToUtf16(text))
        hash = 31 * hash + unit;
    return int(hash);
}

HALCYON_DESCRIBE(PelicanConfig) {
    type.Property("Host", &Host).Property("AppId", &AppId).Property("Secret", &Secret);
}
HALCYON_DESCRIBE(HttpGlobalConfig) {
    type.Property("Timeout", &Timeout)
        .Property("TimeDiff", &TimeDiff)
        .Property("Token", &Token)
        .Property("AuditFlag", &AuditFlag)
        .Method("TsGenerator", &TsGenerator)
        .Method("TsGeneratorDiffed", &TsGeneratorDiffed)
        .Method("StrGzip", &StrGzip)
        .Method("JavaStringHashCode", &JavaStringHashCode);
}
HALCYON_DESCRIBE_AS(ErrorId, "Pelican.ErrorId") {
    type.Constant("ResponseEmpty", ResponseEmpty)
        .Constant("HostNotSet", HostNotSet)
        .Constant("UnknownError", UnknownError)
        .Constant("UnFromWithJson", UnFromWithJson);
}

}  // namespace halcyon::pelican
