/*
 * Tests web requests against a server on this machine, from scripts through HttpTest and directly
 * through XHttpLoader. Requests advance only while FrameLoop::RunFrame is called, so each test
 * drives the frames itself and chooses how much game time passes. Real time only bounds the
 * waiting, while the loader's time-outs follow game time.
 */
#include <atomic>

#include "engine/app/FrameLoop.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "framework/tests/ScriptTest.h"
#include "net/http/FacadeHttp.h"
#include "sample/server/listener/LocalServer.h"

namespace halcyon {
namespace {

/// Answers with the request itself, "/missing" with 404, "/silent" never.
void Serve(int socket) {
    // One connection may carry several requests; an empty one means that no more will come.
    for (std::string request; !(request = LocalServer::ReadRequest(socket)).empty();) {
        if (request.find("/silent") != std::string::npos) return LocalServer::WaitForTheEnd(socket);
        const bool isMissing = request.find("/missing") != std::string::npos;
        const std::string body = isMissing ? "no such thing" : request;
        // The length tells the client where the body ends, since the connection stays open for the
        // next request.
        LocalServer::Send(socket, std::string("HTTP/1.1 ") + (isMissing ? "404 Not Found" : "200 OK") +
                                      "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                                      body);
    }
}

/// Scripts know the address of the server as `host`.
class HttpTest : public test::ScriptTest {
protected:
    void SetUp() override {
        ScriptTest::SetUp();
        m_State->SetGlobal("host", m_Server.Address(""));
    }
    const LocalServer m_Server{Serve};
};
HALCYON_LUA_FIXTURE(HttpTest);

TEST(HttpLoader, BytesWithProgressAndALimit) {
    const LocalServer server(Serve);
    LogRecorder log;
    const auto get = [&](std::int64_t mostBytes) {
        std::optional<WebAnswer> answer;
        float progress = -1;
        XHttpLoader::GetInstance()->Fetch(
            {.address = server.Address("/a"), .mostBytes = mostBytes},
            [&](float fraction) {
                // Progress starts at -1, so only the first call finds it negative. The exchange
                // stores the fraction before the throw, which keeps the check after the loop valid
                // even if no second call comes.
                const bool isFirst = std::exchange(progress, fraction) < 0;
                if (isFirst) throw Error("no interest");  // which costs nobody the answer
            },
            [&](const WebAnswer& ending) { answer = ending; });
        // Frames of zero seconds let no time-out pass in the loader; the stopwatch ends the loop
        // if no answer comes.
        for (const Stopwatch watch; !answer && watch.Seconds() < 30;)
            FrameLoop::RunFrame(0);
        EXPECT_GE(progress, 0);
        return answer.value_or(WebAnswer());
    };
    EXPECT_TRUE(get(-1).body.starts_with("GET /a "));
    // The echoed request is longer than 10 bytes, as its first line alone shows, so the limit
    // turns the same answer into a failure.
    EXPECT_FALSE(get(10));
    const std::string lines = log.Take();
    EXPECT_NE(lines.find("/a:The answer is longer than expected"), std::string::npos);
    EXPECT_NE(lines.find("no interest"), std::string::npos);
    World::Clear();
}

TEST(HttpLoader, OnlyWhatIsFetchedMayKeepComing) {
    // Counts the body bytes that each connection may have sent so far. It is declared before the
    // server, so it outlives the handlers that refer to it.
    std::atomic<int> allowed = 0;
    const LocalServer server([&](int socket) {
        if (LocalServer::ReadRequest(socket).empty()) return;
        LocalServer::Send(socket, "HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\n");
        for (int sent = 0; sent < 3; ++sent) {
            // Blocks while the count still equals what was sent: byte 1 leaves once the count is
            // 1, byte 2 once it is 2.
            allowed.wait(sent);
            LocalServer::Send(socket, "x");
        }
    });
    std::optional<WebAnswer> answer;
    std::optional<std::string> text;
    // The outer optional tells whether the callback came, the inner one whether it brought bytes.
    std::optional<std::optional<Bytes>> bytes;
    float progress = 0;
    LogRecorder log;
    const auto loader = XHttpLoader::GetInstance();
    loader->Fetch(
        WebRequest::Get(server.Address("/")), [&](float fraction) { progress = fraction; },
        [&](const WebAnswer& ending) { answer = ending; });
    loader->HttpGet(server.Address("/text"), [&](const std::string& ending) { text = ending; });
    loader->HttpGetBytes(server.Address("/bytes"), {},
                         [&](const std::optional<Bytes>& ending) { bytes = ending; });
    while (!answer && allowed < 3) {
        ++allowed;
        allowed.notify_all();
        // Waits for the allowed byte without moving game time. After one of three bytes progress
        // is about 0.333, which passes the bound of 0.323; the margin absorbs rounding.
        while (!answer && progress < float(allowed) / 3 - 0.01f)
            FrameLoop::RunFrame(0);
        // Nine seconds stay below the limit of 10 for one silence, but two rounds make 18, which
        // is too long for the requests limited as a whole.
        for (int i = 0; i < 36; ++i)  // 9 seconds
            FrameLoop::RunFrame(0.25);
    }
    EXPECT_EQ(answer.value_or(WebAnswer()).body, "xxx");
    // An empty text, not a missing one: the callback did come.
    EXPECT_EQ(text, "");
    EXPECT_TRUE(bytes && !*bytes);
    const std::string lines = log.Take();
    EXPECT_TRUE(lines.find("/text: TimeOut ") != lines.npos && lines.find("/bytes: TimeOut ") != lines.npos)
        << lines;
    World::Clear();
}

}  // namespace
}  // namespace halcyon
