/*
 * Tries the socket against listeners in this process: traffic in both directions at once, a
 * refused connection, and Close while another thread is blocked or an attempt is pending. Connect
 * reports through a callback, which the helper turns into a plain wait, whereas Send and Receive
 * block their caller. For that reason the tests move one side of the work to a second thread.
 */
#include <future>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/platform/TcpSocket.h"
#include "sample/server/listener/LocalServer.h"
#include "sample/server/listener/Rest.h"

namespace halcyon {
namespace {

// Returns the error, empty on success. The callback refers to a promise on this stack, so the
// function must not return before the outcome is there.
std::string Connect(TcpSocket& socket, const std::string& host, int port) {
    std::promise<std::string> outcome;
    socket.Connect(host, port, [&](const std::string& error) { outcome.set_value(error); });
    return outcome.get_future().get();
}

TEST(TcpSocket, SendsAndReceives) {
    const LocalServer echo([](int connection) {
        char buffer[1000];
        for (ssize_t count; (count = recv(connection, buffer, sizeof buffer, 0)) > 0;) {
            LocalServer::Send(connection, {buffer, std::size_t(count)});
            // The full stop marks the end of the text; the close that follows ends the client's
            // loop with a count of 0.
            if (buffer[count - 1] == '.') return;  // and closes
        }
    });
    TcpSocket socket;
    EXPECT_FALSE(socket.IsConnected());
    EXPECT_THROW(socket.Send("x"), Error);
    ASSERT_EQ(Connect(socket, "localhost", echo.Port()), "");
    EXPECT_TRUE(socket.IsConnected());

    const std::string sent = std::string(3'000'000, 'x') + ".";
    // Has to run beside the receiving. The echo returns each piece before it reads the next, so
    // with 3 MB and nobody receiving, the buffers would fill up and both sides would block.
    std::thread sender([&] { socket.Send(sent); });
    std::string received;
    std::array<char, 65535> buffer;
    while (const std::size_t count = socket.Receive(buffer))
        received.append(buffer.data(), count);
    sender.join();
    // Compared outside the macro, so that a failure does not print both texts of 3 MB.
    EXPECT_TRUE(received == sent);
}

TEST(TcpSocket, SaysWhyItDoesNotConnect) {
    const ClosedPort closed;
    TcpSocket socket;
    EXPECT_EQ(Connect(socket, "127.0.0.1", closed.Port()), "Connection refused");
    EXPECT_FALSE(socket.IsConnected());
}

TEST(TcpSocket, CloseEndsBlockedCalls) {
    const LocalServer silent(LocalServer::WaitForTheEnd);
    TcpSocket socket;
    ASSERT_EQ(Connect(socket, "127.0.0.1", silent.Port()), "");
    std::thread receiver([&] {
        std::array<char, 10> buffer;
        // Close gives the blocked call a 0, as if the other side had ended the connection; a call
        // after that is an error.
        EXPECT_EQ(socket.Receive(buffer), 0u);
        EXPECT_THROW(socket.Receive(buffer), Error);
    });
    AwaitOtherThreads();
    socket.Close();
    receiver.join();
}

TEST(TcpSocket, CloseEndsAConnectionAttempt) {
    // A listener whose queue is full lets further attempts wait.
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    // On Linux a queue of 0 still holds one connection. The first socket takes that place and
    // nobody accepts it, so the next attempt stays pending.
    listen(listener, 0);
    TcpSocket first;
    ASSERT_EQ(Connect(first, "127.0.0.1", ntohs(address.sin_port)), "");

    const auto isCalled = std::make_shared<bool>(false);
    std::weak_ptr<bool> isAlive;
    {
        TcpSocket waiting;
        // After the block only the callback holds this, so its expiry shows that the attempt has
        // let go of the callback.
        const auto alive = std::make_shared<bool>();
        isAlive = alive;
        waiting.Connect("127.0.0.1", ntohs(address.sin_port),
                        [isCalled, alive](const std::string&) { *isCalled = true; });
        AwaitOtherThreads();
        EXPECT_FALSE(*isCalled);
        waiting.Close();
    }
    // Left alone, the attempt would wait for two minutes.
    for (const Stopwatch watch; !isAlive.expired() && watch.Seconds() < 30;)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(isAlive.expired());  // the attempt's thread has ended
    // Close drops the callback of a pending attempt and does not call it with an error.
    EXPECT_FALSE(*isCalled);
    close(listener);
}

}  // namespace
}  // namespace halcyon
