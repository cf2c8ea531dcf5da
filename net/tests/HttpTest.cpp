#include "engine/app/FrameLoop.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "framework/tests/ScriptTest.h"
#include "net/http/FacadeHttp.h"
#include "sample/server/listener/LocalServer.h"

namespace halcyon {
namespace {

/// Answers with the request itself, "/missing" with 404, "/silent" never.
void Serve(int socket) {
    for (std::string request; !(request = LocalServer::ReadRequest(socket)).empty();) {
        if (request.find("/silent") != std::string::npos) return LocalServer::WaitForTheEnd(socket);
        const bool isMissing = request.find("/missing") != std::string::npos;
        const std::string body = isMissing ? "no such thing" : request;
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
    std::optional<Bytes> bytes;
    const auto get = [&](std::int64_t mostBytes) {
        bool isDone = false;
        float progress = -1;
        XHttpLoader::GetInstance()->HttpGetBytes(
            server.Address("/a"), Callback<void(float)>([&](float fraction) { progress = fraction; }),
            Callback<void(const std::optional<Bytes>&)>([&](const std::optional<Bytes>& answer) {
                bytes = answer;
                isDone = true;
            }),
            mostBytes);
        while (!isDone)
            FrameLoop::RunFrame(0);
        EXPECT_GE(progress, 0);
    };
    get(-1);
    EXPECT_TRUE(bytes && bytes->data.starts_with("GET /a "));
    get(10);
    EXPECT_FALSE(bytes);
    EXPECT_NE(log.Take().find("/a:The answer is longer than expected"), std::string::npos);
    World::Clear();
}

}  // namespace
}  // namespace halcyon
