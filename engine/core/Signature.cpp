/*
 * Makes and checks Ed25519 signatures with OpenSSL. Sign and IsSigned both turn the key text into
 * a key with ReadKey and then pass all bytes in a single call, as Ed25519 wants them. A key that
 * cannot be read throws in both, while a signature that does not match makes IsSigned answer
 * false.
 */
#include "engine/core/Signature.h"

#include <memory>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

const unsigned char* DataOf(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

template <class Read>
std::shared_ptr<EVP_PKEY> ReadKey(std::string_view text, const Read& read) {
    std::string digits;
    for (const std::string_view line : Text::Split(text, "\n"))
        if (!line.starts_with("-----")) digits += Text::Trim(line);
    const std::string bytes = FromBase64(digits);
    const unsigned char* start = DataOf(bytes);
    // `read` moves `start` forward, not `bytes`, which must live until it returns. The shared_ptr
    // frees the key also when the check below throws.
    const std::shared_ptr<EVP_PKEY> key(read(nullptr, &start, long(bytes.size())), EVP_PKEY_free);
    if (!key || EVP_PKEY_get_id(key.get()) != EVP_PKEY_ED25519) throw Error("This is no Ed25519 key");
    return key;
}

std::shared_ptr<EVP_MD_CTX> NewContext() {
    return {EVP_MD_CTX_new(), EVP_MD_CTX_free};
}

}  // namespace

std::string Sign(std::string_view bytes, std::string_view privateKey) {
    const auto key = ReadKey(privateKey, &d2i_AutoPrivateKey);
    const auto context = NewContext();
    // An Ed25519 signature has 64 bytes.
    std::string signature(64, '\0');
    std::size_t size = signature.size();
    // No digest is named, because Ed25519 does its own hashing.
    if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
        EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                       DataOf(bytes), bytes.size()) != 1)
        throw Error("The signature cannot be made");
    return signature;
}

bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey) {
    const auto key = ReadKey(publicKey, &d2i_PUBKEY);
    const auto context = NewContext();
    // Only 1 means a match; 0 and negative results, which tell of errors, both give false.
    return EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), DataOf(signature), signature.size(), DataOf(bytes),
                            bytes.size()) == 1;
}

}  // namespace halcyon
