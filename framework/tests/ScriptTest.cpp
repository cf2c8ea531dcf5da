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
    AddGlobals(*m_State);
}

void ScriptTest::AddGlobals(ScriptState& scripts) {
    scripts.SetGlobal("logged", Callback(&Logged));
    scripts.SetGlobal("runFrames", Callback(&RunFrames));
    RunLuaFile(scripts, "framework/tests/ScriptTest.lua");
}

std::string ScriptTest::Logged() {
    static const std::regex stamp(R"(\[\d+\] (Error|Warning):)");
    return std::regex_replace(std::exchange(g_Logged, {}), stamp, "");
}

void ScriptTest::TearDown() {
    m_State.reset();
    World::Clear();
    EXPECT_EQ(Logged(), "");
    Log::SetHook({});
}

HALCYON_LUA_FIXTURE(ScriptTest);

}  // namespace halcyon::test
