#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/World.h"
#include "lua/ScriptState.h"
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

TEST(Http, ForScripts) {
    const LocalServer server(Serve);
    LogRecorder log;
    ScriptState scripts;
    scripts.SetGlobal("host", server.Address(""));
    scripts.SetGlobal("frame", Callback<void(double)>([](double step) { FrameLoop::RunFrame(step); }));
    scripts.SetGlobal("logged", Callback<std::string()>([&log] { return log.Take(); }));
    scripts.Run(R"lua(
        -- Calls f with an address or a request, a callback and the rest; answers what the callback gets.
        local function ask(f, what, ...)
            local answer, count = nil, 0
            f(what, function(text) answer = text; count = count + 1 end, ...)
            assert(count == 0, "answered inside the call")
            while count == 0 do frame(0) end  -- game time stands still, so nothing times out
            frame(0)
            assert(count == 1, "answered twice")
            return answer
        end
        local function has(text, ...)
            for _, part in ipairs({...}) do assert(text:find(part, 1, true), text .. " lacks " .. part) end
        end

        has(ask(FacadeHttp.HttpGet, host .. "/a"), "GET /a HTTP/1.1")
        local form = HttpForm()
        form:AddField("name", "a b")
        form:AddField("level", 5)
        has(ask(FacadeHttp.HttpPost, host .. "/a", form), "POST /a ", "x-www-form-urlencoded", "\r\n\r\nname=a+b&level=5")
        has(ask(FacadeHttp.HttpPostByParam, host .. "/a", {level = 5}), "\r\n\r\nlevel=5")
        assert(logged() == "" and FacadeHttp.GetLastHttpError() == "")

        assert(ask(FacadeHttp.HttpGet, host .. "/missing") == "")
        has(logged(), "Error:" .. host .. "/missing:404 Not Found")
        assert(FacadeHttp.GetLastHttpError() == "404 Not Found" and XFacade.GetLastHttpError() == "404 Not Found")
        assert(ask(FacadeHttp.HttpPostNoLog, host .. "/missing") == "" and logged() == "")

        local request = FacadeHttp.GetHttpPostRequest(host .. "/a", '{"a":"ü"}')
        FacadeHttp.SetRequestHeader(request, "X-Role", "mage")
        FacadeHttp.SetRequestHeader(request, "X-Role", "healer")
        local answer = ask(FacadeHttp.HttpRequest, request, true)
        has(answer, "POST /a ", "Content-Type: application/json", "X-Role: healer", '\r\n\r\n{"a":"ü"}')
        assert(not answer:find("mage") and FacadeHttp.GetLastHttpError() == "")
        assert(ask(FacadeHttp.HttpRequest, FacadeHttp.GetHttpGetRequest(host .. "/missing"), true) == "no such thing")
        has(logged(), "/missing:404 Not Found:no such thing")
        answer = ask(FacadeHttp.HttpRequest, FacadeHttp.GetHttpPostRequest(host .. "/b"), true)
        assert(answer:find("^POST /b ") and not answer:find("Content-Type", 1, true), answer)

        -- Ten seconds are allowed. Prepared requests wait for ever.
        local ended, waits = nil, true
        FacadeHttp.HttpGet(host .. "/silent", function(text) ended = text end)
        FacadeHttp.HttpRequest(FacadeHttp.GetHttpGetRequest(host .. "/silent"), function() waits = false end, true)
        for i = 1, 39 do frame(0.25) end
        assert(ended == nil)
        frame(0.25)
        frame(0.25)
        assert(ended == "" and waits and FacadeHttp.GetLastHttpError() == "Client Time Out")
        has(logged(), "/silent: TimeOut \n")
    )lua",
                "http");
    World::Clear();
}

TEST(Http, BytesWithProgressAndALimit) {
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
