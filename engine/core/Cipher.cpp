/*
 * Encrypts or decrypts any stretch of a text in place by starting the keystream where that stretch
 * begins. The position splits in two: whole blocks go into the starting counter, and the rest is
 * burnt off as unused keystream. Only then do the caller's bytes pass through the same context,
 * which carries the keystream on from call to call.
 */
#include "engine/core/Cipher.h"

#include <algorithm>
#include <array>
#include <memory>
#include <openssl/evp.h>

#include "engine/core/Error.h"

namespace halcyon {

constexpr std::size_t kBlockSize = 16;

/// The counter of a block: the nonce, read as one big-endian number, plus the block's number.
static std::array<unsigned char, kBlockSize> CounterOf(std::string_view nonce, std::uint64_t block) {
    // The sum runs from the last byte to the first. With a nonce ending in 0xFF and block 1, the
    // last byte becomes 0x00 and 1 is carried into the byte before it. A carry out of the first
    // byte is dropped, so the counter wraps around.
    std::array<unsigned char, kBlockSize> counter;
    unsigned carry = 0;
    for (int i = kBlockSize - 1; i >= 0; --i, block >>= 8) {
        carry += static_cast<unsigned char>(nonce[i]) + unsigned(block & 0xFF);
        counter[i] = static_cast<unsigned char>(carry);
        carry >>= 8;
    }
    return counter;
}

void ApplyCipher(std::span<char> bytes, std::string_view key, std::string_view nonce,
                 std::uint64_t position) {
    if (key.size() != kBlockSize || nonce.size() != kBlockSize) throw Error("Key and nonce need 16 bytes");
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    const auto* keyBytes = reinterpret_cast<const unsigned char*>(key.data());
    const auto counter = CounterOf(nonce, position / kBlockSize);
    const auto apply = [&](char* data, std::size_t size) {
        auto* begin = reinterpret_cast<unsigned char*>(data);
        int written = 0;
        if (EVP_EncryptUpdate(context.get(), begin, &written, begin, int(size)) != 1)
            throw Error("The cipher failed");
    };
    if (EVP_EncryptInit_ex(context.get(), EVP_aes_128_ctr(), nullptr, keyBytes, counter.data()) != 1)
        throw Error("The cipher cannot start");

    // Position 35 is block 2 and 3 bytes into it: these 3 bytes of keystream must be used up
    // first. What comes out here is thrown away.
    std::array<char, kBlockSize> skipped;
    apply(skipped.data(), position % kBlockSize);
    constexpr std::size_t most = 1 << 30;  // the library counts in int
    for (std::size_t i = 0; i < bytes.size(); i += most)
        apply(bytes.data() + i, std::min(most, bytes.size() - i));
}

}  // namespace halcyon
