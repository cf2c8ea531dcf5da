#pragma once

#include <memory>
#include <string>

#include "sample/server/listener/Stream.h"

namespace halcyon {

/// What a server shows: a certificate, signed by an authority made for it alone. Both keys stay in memory.
class TlsIdentity {
public:
    /// With a certificate for 127.0.0.1, and one of the same authority for another name.
    TlsIdentity();
    ~TlsIdentity();

    const std::string& Authority() const;  ///< its public certificate as a PEM text: what clients must trust

    /// Shakes hands over the socket; nothing when the client does not go along.
    std::unique_ptr<Stream> Accept(int socket, bool asAnotherName = false) const;

private:
    struct Parts;
    std::unique_ptr<Parts> m_Parts;
};

}  // namespace halcyon
