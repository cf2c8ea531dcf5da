#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/platform/WebRequest.h"

namespace halcyon {

/// Why a request failed. The numbers are known to scripts and servers.
enum class WebFailure {
    None = 0,
    Name = 1,  ///< the host's name is unknown
    Connection = 2,
    Receive = 3,
    Send = 4,
    Cancelled = 6,
    Status = 7,  ///< 400 and above, 304, or too many redirects
    ClosedEarly = 8,
    Certificate = 9,
    Tls = 10,
    InvalidAnswer = 11,
    TimeOut = 14,
    ProxyName = 15,
    Other = 16,
    Digest = 17,  ///< the body is not the one that the request names
};

struct WebAnswer {
    WebFailure failure = WebFailure::None;
    std::string error;        ///< for people; empty on success
    int status = 0;           ///< 0 without an answer
    std::string reason;       ///< "Not Found"
    std::string body;         ///< also of a failure; empty when a file has taken it
    bool isOwnFault = false;  ///< the failure lies on our side, as with a full disk

    explicit operator bool() const { return failure == WebFailure::None; }
    /// Failed by the connection, and neither by what the server has sent nor by us.
    bool IsConnectionLost() const;
};

/// A request on its way. Letting go of it aborts it.
class WebTransfer {
public:
    struct State;
    explicit WebTransfer(std::shared_ptr<State> state) : m_State(std::move(state)) {}
    ~WebTransfer() { Abort(); }
    WebTransfer(const WebTransfer&) = delete;
    WebTransfer& operator=(const WebTransfer&) = delete;

    bool IsDone() const;
    float Progress() const;  ///< 0…1 of the answer; 0 while its size is unknown
    std::int64_t ReceivedBytes() const;
    const WebAnswer& Answer() const;  ///< waits for it

    /// Ends it as cancelled; from now on it writes no file.
    void Abort();

private:
    std::shared_ptr<State> m_State;
};

/// Sends web requests in the background, to http and https addresses only. Certificates are always validated.
class WebClient {
public:
    /// With 0, any number of connections.
    explicit WebClient(int connectionsPerHost);
    ~WebClient();  ///< cancels what is under way

    /// A PEM file of an authority that all clients trust from now on; empty: only the system's. Main thread.
    static void Trust(std::string certificateFile);

    std::unique_ptr<WebTransfer> Start(WebRequest request);
    /// `then` runs on the main thread in a later frame.
    void Send(WebRequest request, std::function<void(const WebAnswer&)> then);

private:
    class Worker;
    std::unique_ptr<Worker> m_Worker;
};

}  // namespace halcyon
