#include <sys/socket.h>

#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"

namespace halcyon {

class DnsUtils {
    HALCYON_PLAIN(DnsUtils)

    /// The system's number for IPv4, whatever the host: all our sockets are of that family.
    static int GetAddressFamily(std::string_view hostName);
};

int DnsUtils::GetAddressFamily(std::string_view) {
    return AF_INET;
}

HALCYON_DESCRIBE(DnsUtils) {
    type.Method("GetAddressFamily", &DnsUtils::GetAddressFamily);
}

}  // namespace halcyon
