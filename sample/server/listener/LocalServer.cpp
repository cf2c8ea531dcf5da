#include "sample/server/listener/LocalServer.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "sample/server/listener/WebCall.h"

namespace halcyon {

namespace {

/// To any free port of the loopback address; answers which one.
int Bind(int socket) {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

}  // namespace

ClosedPort::ClosedPort() : m_Socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)), m_Port(Bind(m_Socket)) {}
ClosedPort::~ClosedPort() {
    close(m_Socket);
}

LocalServer::LocalServer(Serve serve)
    : m_Serve(std::move(serve)), m_Socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    m_Port = Bind(m_Socket);
    listen(m_Socket, 64);
    m_Listener = std::thread(&LocalServer::Listen, this);
}

LocalServer::~LocalServer() {
    shutdown(m_Socket, SHUT_RDWR);
    m_Listener.join();
    for (const Connection& connection : m_Connections)
        shutdown(connection.socket, SHUT_RDWR);
    m_Connections.clear();
    close(m_Socket);
}

LocalServer::Connection::~Connection() {
    thread.join();
    close(socket);
}

void LocalServer::Listen() {
    for (int socket; (socket = accept4(m_Socket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        m_Connections.remove_if([](const Connection& connection) { return connection.isOver.load(); });
        Connection& connection = m_Connections.emplace_back();
        connection.socket = socket;
        connection.thread = std::thread([this, &connection] {
            m_Serve(connection.socket);
            shutdown(connection.socket, SHUT_RDWR);
            connection.isOver = true;
        });
    }
}

void LocalServer::Send(int socket, std::string_view text) {
    SocketStream(socket).Write(text);
}

std::string LocalServer::ReadRequest(int socket) {
    SocketStream stream(socket);
    const std::optional<WebCall> call = WebCall::Read(stream);
    return call ? call->head + call->body : std::string();
}

void LocalServer::WaitForTheEnd(int socket) {
    for (char buffer[4096]; recv(socket, buffer, sizeof buffer, 0) > 0;) {
    }
}

}  // namespace halcyon
