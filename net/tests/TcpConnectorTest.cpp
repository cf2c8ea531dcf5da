/*
 * Tests TcpConnector against real sockets on this machine. The fixture writes each event into
 * m_Told as a word, so one comparison checks which events came and in which order. Events reach
 * the callbacks through FramePulse, which Pulse calls after every frame, so a test decides when
 * they are heard and how much game time passes. The server handlers run beside the test and share
 * atomics with it where they report back.
 */
#include <gtest/gtest.h>

#include "api/client/client_message.pb.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/Clock.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "framework/time/TimeFacade.h"
#include "net/connection/TcpConnector.h"
#include "protocol/Protocol.h"
#include "sample/server/listener/LocalServer.h"
#include "sample/server/listener/Stream.h"

namespace halcyon {
namespace {

class TcpConnectorTest : public testing::Test {
protected:
    TcpConnectorTest() { XFacade::Init(); }
    ~TcpConnectorTest() override { World::Clear(); }

    void Connect(int port) {
        const auto host = Make<Host>();
        host->hostName = "127.0.0.1";
        host->port = port;
        m_Connector = Make<TcpConnector>();
        // The words end with a space so that they can be compared as one text: "up a lost3 " is a
        // connection, a frame and a loss with reason 3.
        m_Connector->SetConnectCallback([this] { m_Told += "up "; });
        m_Connector->SetDisconnectCallback(
            [this](int reason) { m_Told += "lost" + std::to_string(reason) + " "; });
        m_Connector->SetReceiveCallback([this](const RevPacket& frame) { m_Told += frame + " "; });
        m_Connector->Connect(host);
    }

    void Pulse(double gameSeconds, int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            FrameLoop::RunFrame(gameSeconds);
            m_Connector->FramePulse();
        }
    }
    /// Game time stands still meanwhile, so that a busy machine causes no time-out.
    void Await(std::string_view told) {
        // Only an exact match ends the loop early. A wrong or surplus word keeps it running for
        // the full 30 seconds before the check fails.
        for (const Stopwatch watch; m_Told != told && watch.Seconds() < 30; Pulse(0))
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_EQ(m_Told, told);
    }

    static SendPacket Packet(std::string content) {
        api::client::ClientInboundMessage message;
        message.set_content(std::move(content));
        return SendPacket(message);
    }

    LogRecorder m_Log;
    Ptr<TcpConnector> m_Connector;
    std::string m_Told;
};

void Echo(int socket) {
    SocketStream stream(socket);
    char buffer[256];
    // Sends back the bytes as they come, prefixes included, so the client receives its own frames.
    // A read of 0 bytes ends the loop.
    while (const std::size_t count = stream.Read(buffer))
        stream.Write({buffer, count});
}

}  // namespace

TEST_F(TcpConnectorTest, TheConnectCallbackSendsAheadOfWhatWaits) {
    auto server = std::make_unique<LocalServer>(Echo);
    Connect(server->Port());
    // Replaces the callback that writes "up ", which is why that word is absent below. No pulse
    // has run since Connect, so the new one is in place in time.
    m_Connector->SetConnectCallback([this] { m_Connector->SendFirst(Packet("x")); });
    m_Connector->Send(Packet("y"));
    m_Connector->Send(Packet("z"));
    // Each frame is an encoded message: 12 is the tag of the content field, 1 its length, then the
    // letter. The x comes first though y and z were handed in before it.
    Await("\x12\1x \x12\1y \x12\1z ");

    m_Told.clear();
    server.reset();
    Await("lost3 ");
    // Another 2.5 seconds of game time must neither repeat the loss nor bring a new connection.
    Pulse(0.25, 10);
    EXPECT_EQ(m_Told, "lost3 ");
    EXPECT_FALSE(m_Connector->IsConnected());
}

/// A server says why, and hangs up in the same moment.
TEST_F(TcpConnectorTest, TheLastWordsAreHeardBeforeTheEnd) {
    const LocalServer server([](int socket) {
        SocketStream stream(socket);
        char buffer[256];
        // Two frames of one byte each. The read before them holds the server back until the client
        // has been told "up " and has sent something.
        if (stream.Read(buffer)) stream.Write("\1a\1b");
    });
    Connect(server.Port());
    Await("up ");
    m_Connector->Send(Packet("x"));
    // No pulse runs in this loop, so both frames and the end are waiting together when Await
    // pulses again.
    while (m_Connector->IsConnected())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Await("up a b lost3 ");
}

TEST_F(TcpConnectorTest, ARefusalWaitsOutItsTime) {
    const ClosedPort port;
    Connect(port.Port());
    // 7 pulses make 1.75 seconds: the port has refused by then, yet the connector still counts as
    // connecting.
    Pulse(0.25, 7);
    EXPECT_TRUE(m_Connector->IsConnecting());
    // 6.75 seconds in all, by which time the attempt must have been given up, with reason 4 and a
    // line in the log.
    Pulse(0.25, 20);
    EXPECT_EQ(m_Told, "lost4 ");
    EXPECT_NE(m_Log.Take().find("TcpConnector 连接超时，ip：127.0.0.1:"), std::string::npos);
}

TEST_F(TcpConnectorTest, ClosingWhileItConnectsLeavesNoConnection) {
    std::atomic<int> open = 0;
    const LocalServer server([&](int socket) {
        ++open;
        Echo(socket);
        --open;
    });
    std::vector<Ptr<TcpConnector>> closed;  // its end would hide what its closing has forgotten
    for (int attempt = 0; attempt < 50; ++attempt) {
        Connect(server.Port());
        // Delays from 0 to 490 microseconds let Close meet the attempt at different stages.
        std::this_thread::sleep_for(std::chrono::microseconds(attempt * 10));
        m_Connector->Close();
        closed.push_back(m_Connector);
    }
    Connect(server.Port());
    m_Connector->Send(Packet("x"));
    Await("up \x12\1x ");  // accepted after all the others
    // Handlers of closed connections need a moment to see the end; only the last connection may
    // remain.
    for (const Stopwatch watch; open != 1 && watch.Seconds() < 30;)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(open, 1);
}

TEST_F(TcpConnectorTest, ClosingFreesBlockedThreadsOnBothSides) {
    std::atomic<bool> isOver = false;
    const LocalServer flood([&](int socket) {  // never reads
        // FF 7F is the prefix of 16383, so these are whole frames. The loop ends only when a write
        // fails, which takes the client's closing.
        while (SocketStream(socket).Write("\xFF\x7F" + std::string(16383, 'f'))) {
        }
        isOver = true;
    });
    Connect(flood.Port());
    Await("up ");
    // 32 MiB that the server never reads, so that the sending side can block as well.
    m_Connector->Send(Packet(std::string(32 << 20, 's')));
    std::this_thread::sleep_for(std::chrono::milliseconds(100));  // a chance to block; it holds without, too
    m_Connector->Close();
    for (const Stopwatch watch; !isOver && watch.Seconds() < 30; Pulse(0))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(isOver);
    // Pulses went on after Close, and they must bring neither the flood's frames nor a loss.
    EXPECT_EQ(m_Told, "up ");
}

}  // namespace halcyon
