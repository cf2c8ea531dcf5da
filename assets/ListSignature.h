#pragma once

#include <string>
#include <string_view>

// Whose bundles players get. A signed bundle list tells in its first line, which readers skip, that we have
// made all the others, and for which version. The digests in them then hold for the bundles.
namespace halcyon {

/// The text with another first line. For the keys see engine/core/Signature.h.
std::string SignList(std::string_view text, std::string_view resVersion, std::string_view privateKey);
/// False also for a list that was cut off, or made for another version.
bool IsListSigned(std::string_view text, std::string_view resVersion, std::string_view publicKey);

}  // namespace halcyon
