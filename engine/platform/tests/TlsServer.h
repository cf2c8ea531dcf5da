#pragma once

#include <memory>
#include <string>

#include "engine/platform/tests/LocalServer.h"

namespace halcyon {

/// Gives every request the same answer, over TLS and with a certificate for "localhost" that it has signed
/// itself.
class TlsServer {
public:
    explicit TlsServer(std::string answer);
    ~TlsServer();

    int Port() const;
    const std::string& Certificate() const;  ///< as a PEM text

private:
    struct Identity;
    std::unique_ptr<Identity> m_Identity;
    std::unique_ptr<LocalServer> m_Server;
};

}  // namespace halcyon
