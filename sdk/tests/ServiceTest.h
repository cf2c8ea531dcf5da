/*
 * Runs SDK tests in one process with a practice server, a script state and a temporary folder. The
 * constructor points the static SDK settings at them, so tests derive from this class and start
 * from a known state. A test then gives the server orders through Spoil, makes its calls and uses
 * WaitFor to let answers come in, before Take fetches what the server has received.
 */
#pragma once

#include <gtest/gtest.h>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "lua/ScriptState.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/ThisProcess.h"
#include "sdk/http/HttpGlobalConfig.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/records/PelicanLog.h"

namespace halcyon {

/// This process as the client of a practice server, with scripts and folders of its own.
class ServiceTest : public testing::Test {
protected:
    // The SDK keeps its settings in statics, so the token, attributes and flags of the test before
    // have to be replaced here.
    ServiceTest() {
        Folders folders = Folders::Get();
        folders.persistentData = folders.streamingAssets = folder.path;
        Folders::Set(folders);
        Json settings;
        server.AddSettings(settings);
        practice::UseSettings(settings);
        pelican::HttpGlobalConfig::Token = server.IssueToken();
        pelican::HttpGlobalConfig::TimeDiff = 0;
        pelican::AnalyticsConfig::AnalyticsGlobalAttrDict = Json::EmptyObject();
        pelican::HttpGlobalConfig::AuditFlag = pelican::LogConfig::IsEnable = false;
        scripts.SetGlobal("folder", folder.path);
        scripts.SetGlobal("waitFor", Callback<void(Callback<bool()>)>(&WaitFor));
    }
    // Runs before the members are destroyed, so objects in the world go while scripts, server and
    // folder still exist.
    ~ServiceTest() override { World::Clear(); }

    static void WaitFor(Callback<bool()> isDone) {
        // Posted callbacks run on this thread and only through RunPosted, so a plain sleep would
        // never see them. After 40 seconds the wait gives up and the check below fails the test.
        // That check asks isDone once more, so a condition has to stay true once it was.
        for (const Stopwatch watch; !isDone() && watch.Seconds() < 40; MainThread::RunPosted())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_TRUE(isDone());
    }
    /// The order "answer" for a path below "/account/".
    void Spoil(const std::string& path, const std::string& details) {
        Json order = Json::Parse(details);
        order["path"] = "/account/" + path;
        server.Order("answer", order);
    }
    std::vector<Json> Take(const char* list) {
        const Json taken = server.Order("received")[list];
        return taken ? taken.Elements() : std::vector<Json>();
    }

    // Declared first and so destroyed last, after the server and scripts that use its path.
    const TemporaryFolder folder;
    LogRecorder log;
    practice::PracticeServer server;
    ScriptState scripts;
};

}  // namespace halcyon
