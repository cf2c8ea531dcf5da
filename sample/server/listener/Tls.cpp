#include "sample/server/listener/Tls.h"

#include <csignal>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <random>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

constexpr long kDay = 24 * 3600;

struct Certificate {
    /// Without an issuer it is an authority.
    Certificate(const std::string& name, const char* alternativeName, const Certificate* issuer) {
        X509* const made = x509.get();
        X509_set_version(made, X509_VERSION_3);
        ASN1_INTEGER_set(X509_get_serialNumber(made), std::random_device()());
        X509_gmtime_adj(X509_getm_notBefore(made), -kDay);
        X509_gmtime_adj(X509_getm_notAfter(made), 30 * kDay);
        X509_set_pubkey(made, key.get());
        X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
        const Owned<X509_EXTENSION> extension(
            issuer ? X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, alternativeName)
                   : X509V3_EXT_conf_nid(nullptr, nullptr, NID_basic_constraints, "critical,CA:TRUE"),
            X509_EXTENSION_free);
        X509_add_ext(made, extension.get(), -1);
        const Certificate& signer = issuer ? *issuer : *this;
        X509_set_issuer_name(made, X509_get_subject_name(signer.x509.get()));
        if (!X509_sign(made, signer.key.get(), EVP_sha256())) throw Error("No certificate can be made");
    }

    std::string Pem() const {
        const Owned<BIO> text(BIO_new(BIO_s_mem()), BIO_free_all);
        PEM_write_bio_X509(text.get(), x509.get());
        char* data = nullptr;
        const long size = BIO_get_mem_data(text.get(), &data);
        return {data, std::size_t(size)};
    }

    Owned<EVP_PKEY> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    Owned<X509> x509{X509_new(), X509_free};
};

class TlsStream final : public Stream {
public:
    explicit TlsStream(Owned<SSL> connection) : m_Connection(std::move(connection)) {}
    std::size_t Read(std::span<char> buffer) override {
        std::size_t count = 0;
        return SSL_read_ex(m_Connection.get(), buffer.data(), buffer.size(), &count) ? count : 0;
    }
    bool Write(std::string_view bytes) override {
        std::size_t count = 0;
        return bytes.empty() || SSL_write_ex(m_Connection.get(), bytes.data(), bytes.size(), &count);
    }
    ~TlsStream() override { SSL_shutdown(m_Connection.get()); }

private:
    Owned<SSL> m_Connection;
};

}  // namespace

struct TlsIdentity::Parts {
    Certificate authority{"Practice authority " + std::to_string(std::random_device()()), nullptr, nullptr};
    Certificate own{"127.0.0.1", "IP:127.0.0.1", &authority};
    Certificate another{"another.invalid", "DNS:another.invalid", &authority};
    std::string pem = authority.Pem();
    Owned<SSL_CTX> context{SSL_CTX_new(TLS_server_method()), SSL_CTX_free};
};

TlsIdentity::TlsIdentity() : m_Parts(std::make_unique<Parts>()) {}
TlsIdentity::~TlsIdentity() = default;

const std::string& TlsIdentity::Authority() const {
    return m_Parts->pem;
}

std::unique_ptr<Stream> TlsIdentity::Accept(int socket, bool asAnotherName) const {
    sigset_t signals;  // the library writes to connections that the client has closed
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    const Certificate& shown = asAnotherName ? m_Parts->another : m_Parts->own;
    Owned<SSL> connection(SSL_new(m_Parts->context.get()), SSL_free);
    SSL_use_certificate(connection.get(), shown.x509.get());
    SSL_use_PrivateKey(connection.get(), shown.key.get());
    SSL_set_fd(connection.get(), socket);
    if (SSL_accept(connection.get()) != 1) return nullptr;
    return std::make_unique<TlsStream>(std::move(connection));
}

}  // namespace halcyon
