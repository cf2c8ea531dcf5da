/*
 * Runs a TCP server inside the test process and gives the bare socket of each connection to one
 * Serve function. A listener thread accepts connections and starts a thread for each; the mutex
 * guards the lists that it shares with the destructor. Accepted sockets are shut down when their
 * work ends but closed only after all threads are joined, so that no descriptor number is reused
 * while something still refers to it.
 */
#include "engine/platform/tests/LocalServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Text.h"

namespace halcyon {

namespace {

/// To any free port of the loopback address; answers which one.
int Bind(int socket) {
    // The port stays zero, which lets the system choose a free one; getsockname then tells which.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

}  // namespace

// Bound but never listening: connections are refused, and the port stays taken while the object
// lives.
ClosedPort::ClosedPort() : m_Socket(socket(AF_INET, SOCK_STREAM, 0)), m_Port(Bind(m_Socket)) {}
ClosedPort::~ClosedPort() {
    close(m_Socket);
}

LocalServer::LocalServer(Serve serve) : m_Serve(std::move(serve)), m_Socket(socket(AF_INET, SOCK_STREAM, 0)) {
    m_Port = Bind(m_Socket);
    listen(m_Socket, 64);
    m_Listener = std::thread(&LocalServer::Listen, this);
}

LocalServer::~LocalServer() {
    // Wakes the blocked accept with an error, which ends the listener. After the join no
    // connection can be added.
    shutdown(m_Socket, SHUT_RDWR);
    m_Listener.join();
    {
        const std::lock_guard lock(m_Mutex);
        // Ends the reads of Serve functions that still wait for their client; the joins below
        // would hang otherwise.
        for (const int connection : m_Connections)
            shutdown(connection, SHUT_RDWR);
    }
    for (std::thread& thread : m_Threads)
        thread.join();
    for (const int connection : m_Connections)
        close(connection);
    close(m_Socket);
}

void LocalServer::Listen() {
    for (int connection; (connection = accept(m_Socket, nullptr, nullptr)) >= 0;) {
        const std::lock_guard lock(m_Mutex);
        m_Connections.push_back(connection);
        m_Threads.emplace_back([this, connection] {
            m_Serve(connection);
            shutdown(connection, SHUT_RDWR);
        });
    }
}

void LocalServer::Send(int socket, std::string_view text) {
    while (!text.empty()) {
        // With the flag, a client that has gone causes an error here and not a SIGPIPE, which
        // would end the process.
        const ssize_t count = send(socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        text.remove_prefix(count);
    }
}

std::string LocalServer::ReadRequest(int socket) {
    std::string request;
    std::size_t size = std::string::npos;
    while (request.size() < size) {
        char buffer[4096];
        const ssize_t count = recv(socket, buffer, sizeof buffer, 0);
        if (count <= 0) return {};
        request.append(buffer, count);
        const std::size_t head = request.find("\r\n\r\n");
        if (size != std::string::npos || head == std::string::npos) continue;
        // Counts only when found before the end of the head, since the body may hold the same
        // words. The searched text has 16 characters; with the head's end at 100 and a length of
        // 7, the request is complete at 100 + 4 + 7 = 111 bytes.
        const std::size_t length = Text::ToLower(request).find("content-length: ");
        size = head + 4 + (length < head ? std::stoul(request.substr(length + 16)) : 0);
    }
    return request;
}

void LocalServer::WaitForTheEnd(int socket) {
    for (char buffer[4096]; recv(socket, buffer, sizeof buffer, 0) > 0;) {
    }
}

}  // namespace halcyon
