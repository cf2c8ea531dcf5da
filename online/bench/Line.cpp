/*
 * Measures what the line costs: splitting bytes into frames, parsing, handing messages out,
 * sending, and an idle frame. Benchmarks that need a manager build a QuietLine, which connects to
 * a local server, and then call OnReceiveData directly, so no socket time is counted for what is
 * received.
 */
#include <thread>

#include "api/client/client_message.pb.h"
#include "api/client/gate.pb.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/bench/Measure.h"
#include "engine/scene/World.h"
#include "framework/time/TimeFacade.h"
#include "online/FacadeNet.h"
#include "online/NetworkManager.h"
#include "protocol/Protocol.h"
#include "sample/server/listener/LocalServer.h"

namespace halcyon {
namespace {

using namespace api::client;

/// A connection to a server that reads all and says nothing.
struct QuietLine {
    LocalServer server{LocalServer::WaitForTheEnd};

    QuietLine() {
        XFacade::Init();
        FacadeNet::Init();
        FacadeNet::Connect("127.0.0.1:" + std::to_string(server.Port()), "token", 1);
        // Only frames with a connection count, so the loop goes on until the line has been up for
        // twenty of them. The sleep gives the socket time between frames.
        for (int frames = 0; frames < 20; frames += FacadeNet::GetManager()->IsConnected()) {
            FrameLoop::RunFrame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // This body runs before the member is destroyed, so the world is cleared while the server
    // still exists.
    ~QuietLine() { World::Clear(); }
};

std::string FiftyMessages() {
    ClientOutboundMessages frame;
    for (int i = 0; i < 50; ++i) {
        ClientOutboundMessage& message = *frame.add_messages();
        message.set_message_id(TO_CLIENT_AOI_MOVE_NOTIFY);
        message.set_content(std::string(40, 'm'));
    }
    return Protocol::Write(frame);
}

void LineDecodeFrames(benchmark::State& state) {
    std::string read;
    // Each round adds 2 bytes of prefix and 200 of body. It ends after 324 rounds with 65448
    // bytes, as another 202 would pass 65536.
    while (read.size() + 202 < 65536)
        read += "\xC8\x01" + std::string(200, 'b');
    FrameDecoder decoder;
    std::vector<RevPacket> frames;
    Measure(state, [&] {
        frames.clear();
        decoder.Feed(read, frames);
    });
    state.SetBytesProcessed(state.iterations() * read.size());
}
BENCHMARK(LineDecodeFrames);

void LineParseFiftyMessages(benchmark::State& state) {
    const std::string frame = FiftyMessages();
    Measure(state, [&] { Protocol::Parse<ClientOutboundMessages>(frame); });
}
BENCHMARK(LineParseFiftyMessages);

void LineHandleFiftyMessages(benchmark::State& state) {
    const QuietLine line;
    const std::string frame = FiftyMessages();
    // An empty listener, so that the dispatch is measured as well.
    FacadeNet::AddListener(TO_CLIENT_AOI_MOVE_NOTIFY, [](const Value&) {});
    Measure(state, [&] { FacadeNet::GetManager()->OnReceiveData(frame); });
}
BENCHMARK(LineHandleFiftyMessages);

/// What anybody on the way may put into a line: 400 KB of the smallest frames, handled within one frame.
void HandleBurst(benchmark::State& state, const RevPacket& body) {
    const QuietLine line;
    // One byte is added to each body for its prefix: a body of 2 bytes gives 409600 / 3 = 136533
    // frames, one of 1 byte gives 204800.
    const std::vector<RevPacket> frames((400 << 10) / (body.size() + 1), body);
    Measure(state, [&] {
        for (const RevPacket& frame : frames)
            FacadeNet::GetManager()->OnReceiveData(frame);
        // Inside the measured part, so that the cost of the log lines counts too.
        Log::Deliver();
    });
}
void LineGoodBurst(benchmark::State& state) {
    // The length is given because the text contains a zero byte, at which it would otherwise end.
    HandleBurst(state, std::string("\x0A\0", 2));  // one message without an id
}
BENCHMARK(LineGoodBurst);
void LineBrokenBurst(benchmark::State& state) {
    HandleBurst(state, "\xFF");
}
BENCHMARK(LineBrokenBurst);

void LineSendMsg(benchmark::State& state) {
    const QuietLine line;
    api::gate::RoleLoginRequest request;
    request.set_uid(7);
    Measure(state, [&] { FacadeNet::SendMsg(CLIENT_ROLE_LOGIN, request); });
}
BENCHMARK(LineSendMsg)->Iterations(200'000);  // the queue grows faster than the socket takes it

void LineFrameWithoutTraffic(benchmark::State& state) {
    const QuietLine line;
    // The server never answers the token, so the line is not authenticated and no pings are sent.
    Measure(state, [] { FrameLoop::RunFrame(0.016); });
}
BENCHMARK(LineFrameWithoutTraffic);

}  // namespace
}  // namespace halcyon
