#include "sample/server/listener/KeyPair.h"

#include <memory>
#include <openssl/pem.h>

namespace halcyon {
namespace {

template <class Write>
std::string PemOf(const Write& write) {
    const std::unique_ptr<BIO, decltype(&BIO_free_all)> text(BIO_new(BIO_s_mem()), BIO_free_all);
    write(text.get());
    char* data = nullptr;
    const long size = BIO_get_mem_data(text.get(), &data);
    return {data, std::size_t(size)};
}

}  // namespace

KeyPair::KeyPair() {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), EVP_PKEY_free);
    privateKey = PemOf(
        [&](BIO* text) { PEM_write_bio_PrivateKey(text, key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
    publicKey = PemOf([&](BIO* text) { PEM_write_bio_PUBKEY(text, key.get()); });
}

}  // namespace halcyon
