/*
 * Opens one TCP connection on a detached thread and moves bytes over it with blocking calls. The
 * socket object and that thread share a Connection, which outlives whichever goes first. Its mutex
 * guards the handle and the two plain flags, while Send and Receive take their own reference to
 * the handle and block without the lock, so Close can shut the socket down under them. Connect has
 * to succeed before Send or Receive are used; until then they throw.
 */
#include "engine/platform/TcpSocket.h"

#include <atomic>
#include <cerrno>
#include <mutex>
#include <netdb.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

constexpr int kReceiveBufferSize = 65535;

std::string ReasonOf(int code) {
    return std::generic_category().message(code);
}

/// The system's number of a socket. The last user closes it, so no thread ever finds somebody else's file
/// behind it.
struct Handle {
    const int number = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    Handle() {
        const int on = 1;
        setsockopt(number, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        // Set before connect, because TCP settles the window scale during the handshake.
        setsockopt(number, SOL_SOCKET, SO_RCVBUF, &kReceiveBufferSize, sizeof kReceiveBufferSize);
    }
    ~Handle() { close(number); }
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
};

}  // namespace

struct TcpSocket::Connection {
    std::mutex mutex;
    std::shared_ptr<Handle> handle;
    bool isConnected = false, isClosed = false;
    std::atomic<bool> hasEnded = false;  // by the other side, or by a failure

    /// False when the socket has been closed meanwhile.
    bool Use(std::shared_ptr<Handle> attempt) {
        const std::lock_guard lock(mutex);
        // Stored before connect blocks, so that Close finds the handle and can shut down an
        // attempt under way.
        if (!isClosed) handle = std::move(attempt);
        return !isClosed;
    }

    std::shared_ptr<Handle> GetHandle() {
        const std::lock_guard lock(mutex);
        if (!handle || !isConnected) throw Error("The connection is closed");
        return handle;
    }

    std::string ConnectTo(const std::string& host, const std::string& port) {
        const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
        addrinfo* addresses = nullptr;
        if (const int code = getaddrinfo(host.c_str(), port.c_str(), &wanted, &addresses))
            return gai_strerror(code);
        std::string error;
        // Each address gets a fresh socket, and the first that connects wins. When all fail, the
        // error left is that of the last one.
        for (const addrinfo* address = addresses; address; address = address->ai_next) {
            const auto attempt = std::make_shared<Handle>();
            // Closed meanwhile: the error may be empty here, which reads as success, so Connect
            // checks isClosed before it calls then.
            if (!Use(attempt)) break;
            if (connect(attempt->number, address->ai_addr, address->ai_addrlen) == 0) {
                const std::lock_guard lock(mutex);
                // Close may have come between connect and this lock; the flag must not turn true
                // after it.
                isConnected = !isClosed;
                error.clear();
                break;
            }
            error = ReasonOf(errno);
        }
        freeaddrinfo(addresses);
        return error;
    }
};

TcpSocket::TcpSocket() : m_Connection(std::make_shared<Connection>()) {}

void TcpSocket::Connect(const std::string& host, int port,
                        std::function<void(const std::string& error)> then) {
    // The thread is on its own: nobody can end a name look-up.
    std::thread([connection = m_Connection, host, port = std::to_string(port), then = std::move(then)] {
        const std::string error = connection->ConnectTo(host, port);
        {
            const std::lock_guard lock(connection->mutex);
            if (connection->isClosed) return;
        }
        try {
            then(error);
        } catch (...) {
            Log::CurrentException("Connection completed");
        }
    }).detach();
}

bool TcpSocket::IsConnected() const {
    const std::lock_guard lock(m_Connection->mutex);
    return m_Connection->isConnected && !m_Connection->hasEnded;
}

void TcpSocket::Send(std::string_view bytes) {
    const auto handle = m_Connection->GetHandle();
    while (!bytes.empty()) {
        // It may take just a part: of 1000 bytes with 600 taken, the loop goes on with the last
        // 400. MSG_NOSIGNAL makes a broken connection an error in place of SIGPIPE.
        const ssize_t count = send(handle->number, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count < 0 && errno != EINTR) {
            m_Connection->hasEnded = true;
            throw Error(ReasonOf(errno));
        }
        if (count > 0) bytes.remove_prefix(count);
    }
}

std::size_t TcpSocket::Receive(std::span<char> buffer) {
    const auto handle = m_Connection->GetHandle();
    ssize_t count;
    do
        count = recv(handle->number, buffer.data(), buffer.size(), 0);
    while (count < 0 && errno == EINTR);
    // An empty buffer would also give 0 and count as the end, so the buffer needs room for at
    // least a byte.
    if (count <= 0) m_Connection->hasEnded = true;
    if (count < 0) throw Error(ReasonOf(errno));
    return count;
}

void TcpSocket::Close() {
    const std::lock_guard lock(m_Connection->mutex);
    m_Connection->isClosed = true;
    m_Connection->isConnected = false;
    // Wakes the threads that use it.
    if (m_Connection->handle) shutdown(m_Connection->handle->number, SHUT_RDWR);
    m_Connection->handle = nullptr;
}

}  // namespace halcyon
