/*
 * Creates a key and a self-signed certificate in memory and serves one fixed answer over TLS. The
 * identity is made before the server, because each connection's thread creates its session from
 * the shared context. On destruction the server goes first, as the later member, and joins its
 * threads before the context is freed.
 */
#include "engine/platform/tests/TlsServer.h"

#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <signal.h>

namespace halcyon {

struct TlsServer::Identity {
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    std::string certificate;

    Identity() {
        EVP_PKEY* const key = EVP_EC_gen("P-256");
        X509* const x509 = X509_new();
        // Versions count from 0, so 2 means X.509 version 3, which extensions require.
        X509_set_version(x509, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(x509), 1);
        // Offsets from now in seconds: valid from an hour ago until an hour ahead.
        X509_gmtime_adj(X509_getm_notBefore(x509), -3600);
        X509_gmtime_adj(X509_getm_notAfter(x509), 3600);
        X509_set_pubkey(x509, key);
        X509_NAME* const name = X509_get_subject_name(x509);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        // Subject and issuer are the same, so a client that trusts the PEM text can verify the
        // certificate with it alone.
        X509_set_issuer_name(x509, name);
        X509_EXTENSION* const names =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(x509, names, -1);
        X509_EXTENSION_free(names);
        X509_sign(x509, key, EVP_sha256());

        BIO* const text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, x509);
        char* data = nullptr;
        const long size = BIO_get_mem_data(text, &data);
        // data points into the BIO's memory, so the text has to be copied before that is freed.
        certificate.assign(data, size);
        BIO_free(text);

        SSL_CTX_use_certificate(context, x509);
        SSL_CTX_use_PrivateKey(context, key);
        // The context keeps references of its own to both, so these can go.
        X509_free(x509);
        EVP_PKEY_free(key);
    }
    ~Identity() { SSL_CTX_free(context); }
};

TlsServer::TlsServer(std::string answer) : m_Identity(std::make_unique<Identity>()) {
    m_Server = std::make_unique<LocalServer>([context = m_Identity->context, answer](int socket) {
        sigset_t signals;  // the library writes to connections that the client has closed
        sigemptyset(&signals);
        sigaddset(&signals, SIGPIPE);
        // Holds for this connection's thread alone; such a write then fails with an error and the
        // process lives on.
        pthread_sigmask(SIG_BLOCK, &signals, nullptr);

        SSL* const connection = SSL_new(context);
        SSL_set_fd(connection, socket);
        char request[4096];
        if (SSL_accept(connection) == 1 && SSL_read(connection, request, sizeof request) > 0)
            SSL_write(connection, answer.data(), int(answer.size()));
        SSL_free(connection);
    });
}
// Stands here because unique_ptr needs the complete Identity to delete it.
TlsServer::~TlsServer() = default;

int TlsServer::Port() const {
    return m_Server->Port();
}
const std::string& TlsServer::Certificate() const {
    return m_Identity->certificate;
}

}  // namespace halcyon
