/*
 * Computes MD5 or SHA-256 over pieces of any size, with one OpenSSL context that the object owns.
 * The constructor starts the digest, Add feeds it, and Finish writes it out and starts the next
 * one with the same kind. Any failure of the library becomes an Error.
 */
#include "engine/core/Digest.h"

#include <array>
#include <openssl/evp.h>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

EVP_MD_CTX* Context(void* context) {
    return static_cast<EVP_MD_CTX*>(context);
}

void Check(int result) {
    if (result != 1) throw Error("The digest cannot be computed");
}

}  // namespace

Digest::Digest(DigestKind kind) : m_Kind(kind), m_Context(EVP_MD_CTX_new()) {
    Start();
}
Digest::~Digest() {
    EVP_MD_CTX_free(Context(m_Context));
}

void Digest::Start() {
    Check(
        EVP_DigestInit_ex(Context(m_Context), m_Kind == DigestKind::Md5 ? EVP_md5() : EVP_sha256(), nullptr));
}

void Digest::Add(std::string_view bytes) {
    Check(EVP_DigestUpdate(Context(m_Context), bytes.data(), bytes.size()));
}

std::string Digest::Finish() {
    std::array<unsigned char, EVP_MAX_MD_SIZE> bytes;
    unsigned size = 0;
    Check(EVP_DigestFinal_ex(Context(m_Context), bytes.data(), &size));
    // A finished context takes no more bytes until it is initialised again; this makes the object
    // ready for another text.
    Start();
    std::string text;
    // Two digits a byte, high half first: 0xA7 becomes "a7". MD5 gives 32 digits, SHA-256 gives
    // 64.
    for (unsigned i = 0; i < size; ++i)
        text += {"0123456789abcdef"[bytes[i] >> 4], "0123456789abcdef"[bytes[i] & 15]};
    return text;
}

std::string Digest::Of(DigestKind kind, std::string_view bytes) {
    Digest digest(kind);
    digest.Add(bytes);
    return digest.Finish();
}

}  // namespace halcyon
