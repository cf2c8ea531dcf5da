#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// A bundle is a header, then its body: the index, then the bytes of all assets. Numbers are little-endian.
// The body is encrypted as one text, or plain. The index is packed like all content (see DataNode):
//
//     {"root": "content/", "assets": [[name, kind, position in the body, size, checksum, [references]], ...]}
namespace halcyon {

struct BundleHeader {
    /// Ends in the version.
    static constexpr std::array<char, 8> kMark{'H', 'a', 'l', 'c', 'y', 'o', 'n', '\1'};
    enum : std::uint32_t { Encrypted = 1 };

    std::array<char, 8> mark = kMark;
    std::uint32_t flags = 0;
    std::uint32_t indexChecksum = 0;  ///< of the plain text
    std::uint64_t indexSize = 0, bodySize = 0;
    std::array<char, 16> nonce{};  ///< from the plain body's digest: the same content gives the same file
};
static_assert(sizeof(BundleHeader) == 48);

std::uint32_t BundleChecksum(std::string_view bytes);

}  // namespace halcyon
