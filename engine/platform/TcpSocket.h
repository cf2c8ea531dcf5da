#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace halcyon {

/// A TCP connection over IPv4, used once. Send and Receive block and belong on threads of their own; Close
/// may be called from any thread at any time and ends them at once.
class TcpSocket {
public:
    TcpSocket();
    ~TcpSocket() { Close(); }
    TcpSocket(const TcpSocket&) = delete;
    TcpSocket& operator=(const TcpSocket&) = delete;

    /// Looks the host up and connects in the background. `then` runs on that thread, with an empty text once
    /// connected; it is not called after Close. It ends there too, so it must hold nothing counted: no Ptr,
    /// Value or Callback.
    void Connect(const std::string& host, int port, std::function<void(const std::string& error)> then);
    bool IsConnected() const;  ///< until it is closed, or Send or Receive have found the other side gone

    void Send(std::string_view bytes);  ///< all of them, or an Error
    /// 0: the other side has closed; an Error when the connection broke.
    std::size_t Receive(std::span<char> buffer);
    void Close();

private:
    struct Connection;
    std::shared_ptr<Connection> m_Connection;
};

}  // namespace halcyon
