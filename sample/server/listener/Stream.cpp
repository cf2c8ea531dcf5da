#include "sample/server/listener/Stream.h"

#include <sys/socket.h>

namespace halcyon {

std::size_t SocketStream::Read(std::span<char> buffer) {
    const ssize_t count = recv(m_Socket, buffer.data(), buffer.size(), 0);
    return count > 0 ? count : 0;
}

bool SocketStream::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = send(m_Socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0) return false;
        bytes.remove_prefix(count);
    }
    return true;
}

void SocketStream::Break() {
    shutdown(m_Socket, SHUT_RDWR);
}

}  // namespace halcyon
