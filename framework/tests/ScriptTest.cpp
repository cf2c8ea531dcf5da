#include "framework/tests/ScriptTest.h"

#include <regex>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/time/TimeFacade.h"

namespace halcyon::test {
namespace {

std::string g_Logged;

std::string TakeLogged() {
    static const std::regex stamp(R"(\[\d+\] (Error|Warning):)");
    return std::regex_replace(std::exchange(g_Logged, {}), stamp, "");
}

void RunFrames(double seconds, int count) {
    for (int i = 0; i < count; ++i)
        FrameLoop::RunFrame(seconds);
}

}  // namespace

void ScriptTest::SetUp() {
    Log::SetHook([](std::string_view text, std::string_view, LogKind kind) {
        if (kind != LogKind::Line) (g_Logged += text) += "\n";
    });
    XLogger::Init();
    XFacade::Init();
    PoolManager::Init();
    m_State = std::make_unique<ScriptState>();
    m_State->SetGlobal("logged", Callback<std::string()>(&TakeLogged));
    m_State->SetGlobal("runFrames", Callback<void(double, int)>(&RunFrames));
    m_State->Run(R"lua(
        function frame(seconds, count) runFrames(seconds or 0.02, count or 1) end
        function fails(text, f)
            local ok, message = pcall(f)
            assert(not ok, "it did not fail")
            assert(message:find(text, 1, true), message)
        end)lua",
                 "start");
}

void ScriptTest::TearDown() {
    m_State.reset();
    World::Clear();
    EXPECT_EQ(TakeLogged(), "");
    Log::SetHook({});
}

TEST_P(ScriptTest, Holds) {
    m_State->Run(GetParam().steps + std::string(GetParam().text), GetParam().name);
}

}  // namespace halcyon::test
