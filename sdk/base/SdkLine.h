#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace halcyon::pelican {

/// A text that may be absent, which is not the same as empty: absent parameters are not sent.
using MaybeText = std::optional<std::string>;
inline Json ToJson(const MaybeText& text) {
    return text ? Json(*text) : Json();
}

inline constexpr std::string_view kTag = "PelicanSDK 3.1.7 ";

// The SDK's own lines in the engine's log, without their secrets. From any thread.
void SdkLine(std::string_view text);
void SdkWarning(std::string_view text);

/// Leaves out the values of credentials and personal data: in addresses, forms and JSON, also where that is
/// cut off or stands inside a JSON text.
std::string BlankSecrets(std::string_view text);

/// The message of the exception being handled.
std::string FailureText();

}  // namespace halcyon::pelican
