#include "net/connection/DnsUtils.h"

#include <sys/socket.h>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

int DnsUtils::GetAddressFamily(std::string_view) {
    return AF_INET;
}

HALCYON_DESCRIBE(DnsUtils) {
    type.Method("GetAddressFamily", &DnsUtils::GetAddressFamily);
}

}  // namespace halcyon
