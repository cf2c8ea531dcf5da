#pragma once

#include <string>
#include <string_view>

// Forms of bytes and texts for files and the web.
namespace halcyon {

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  ///< an Error where the text is not Base64

std::string Gzip(std::string_view bytes);  ///< one member at the default level

/// For values in the query of an address (RFC 3986): a blank becomes "%20".
std::string EncodeQuery(std::string_view text);
/// For values in a posted form: a blank becomes "+", and "!*()" stay.
std::string EncodeForm(std::string_view text);

}  // namespace halcyon
