#pragma once

#include <atomic>
#include <functional>
#include <list>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace halcyon {

/// Listens on a free port of this machine and serves every connection on a thread of its own.
class LocalServer {
public:
    using Serve = std::function<void(int socket)>;
    explicit LocalServer(Serve serve);
    ~LocalServer();  ///< breaks the connections

    int Port() const { return m_Port; }
    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(m_Port) + path;
    }

    static void Send(int socket, std::string_view text);
    static std::string ReadRequest(int socket);  ///< head and body of a web request; empty at the end
    static void WaitForTheEnd(int socket);       ///< until either side closes

private:
    struct Connection {
        ~Connection();
        int socket = -1;
        std::thread thread;
        std::atomic<bool> isOver = false;
    };
    void Listen();

    Serve m_Serve;
    int m_Socket, m_Port = 0;
    std::list<Connection> m_Connections;  // of the listening thread, as long as it runs
    std::thread m_Listener;
};

/// A port where nobody listens, kept from everybody else as long as this lives.
class ClosedPort {
public:
    ClosedPort();
    ~ClosedPort();
    ClosedPort(const ClosedPort&) = delete;
    ClosedPort& operator=(const ClosedPort&) = delete;
    int Port() const { return m_Port; }

private:
    int m_Socket, m_Port = 0;
};

}  // namespace halcyon
