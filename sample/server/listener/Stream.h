#pragma once

#include <span>
#include <string_view>

namespace halcyon {

/// The server's end of a connection, whatever protects it. Both calls block.
class Stream {
public:
    virtual ~Stream() = default;
    virtual std::size_t Read(std::span<char> buffer) = 0;  ///< 0 once the connection is over
    virtual bool Write(std::string_view bytes) = 0;        ///< all of them; false once it is over
};

class SocketStream final : public Stream {
public:
    explicit SocketStream(int socket) : m_Socket(socket) {}
    std::size_t Read(std::span<char> buffer) override;
    bool Write(std::string_view bytes) override;
    void Break();  ///< from any thread; wakes those that read or write

private:
    const int m_Socket;
};

}  // namespace halcyon
