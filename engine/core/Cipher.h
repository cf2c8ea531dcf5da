#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace halcyon {

/// AES-128 in counter mode; the same call encrypts and decrypts, in place. Key and nonce have 16 bytes.
/// `position` is where `bytes` stand in the whole text, so that any part can be read alone. Encrypt with a
/// nonce of its own for each text, or two of them give each other away.
void ApplyCipher(std::span<char> bytes, std::string_view key, std::string_view nonce,
                 std::uint64_t position = 0);

}  // namespace halcyon
