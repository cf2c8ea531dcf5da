#pragma once

#include "engine/object/Type.h"

namespace halcyon {

class DnsUtils {
    HALCYON_PLAIN(DnsUtils)

    /// The system's number for IPv4, whatever the host: all our sockets are of that family.
    static int GetAddressFamily(std::string_view hostName);
};

}  // namespace halcyon
