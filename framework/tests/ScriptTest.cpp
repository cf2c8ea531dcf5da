/*
 * Builds the framework around a script state before each test and takes it apart afterwards. A log
 * sink gathers warnings and errors in g_Logged, which Logged hands out and empties.
 */
#include "framework/tests/ScriptTest.h"

#include <regex>

#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/objectpool/TemplateSource.h"
#include "framework/time/TimeFacade.h"

namespace halcyon::test {
namespace {

std::string g_Logged;
std::shared_ptr<const Log::Sink> g_Sink;

void RunFrames(double seconds, int count) {
    for (int i = 0; i < count; ++i)
        FrameLoop::RunFrame(seconds);
}

}  // namespace

void ScriptTest::SetUp() {
    g_Sink = Log::AddSink([](const Log::Entry& entry) {
        // An entry with a count of 3 gives three lines; plain lines and reports are left out.
        for (int i = 0; i < entry.count && entry.kind != LogKind::Line && !entry.isReport; ++i)
            (g_Logged += entry.text) += "\n";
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
    // Entries may still be waiting, so they are delivered before the text is taken.
    Log::Deliver();
    return std::regex_replace(std::exchange(g_Logged, {}), stamp, "");
}

void ScriptTest::TearDown() {
    m_State.reset();
    World::Clear();
    TemplateSource::Use(nullptr);
    Assets::OpenWith({});
    // Comes after the clearing and before the sink goes, so errors from the clearing count too.
    EXPECT_EQ(Logged(), "");
    g_Sink = nullptr;
}

HALCYON_LUA_FIXTURE(ScriptTest);

}  // namespace halcyon::test
