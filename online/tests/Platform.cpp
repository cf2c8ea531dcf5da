/*
 * Tests signing in and the log sent to the server, against a local test server. The fixture owns a
 * channel with a scripted sign-in service: a test sets where the service fails or how much play
 * time is left, logs in, and compares the names that the channel's callback gathered. The later
 * tests go through VersionManager and PlatformManager instead, and look at what reached the
 * server, the standard error stream and the test folder. Addresses, token and log settings are
 * global, so they are set before the requests that depend on them.
 */
#include <filesystem>
#include <regex>

#include "assets/store/VersionManager.h"
#include "assets/update/VersionConsts.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/Text.h"
#include "framework/constants/VersionConfig.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "online/platform/LogToServer.h"
#include "online/platform/PlatformManager.h"
#include "online/platform/TapTapSDK.h"
#include "sample/server/listener/LocalServer.h"
#include "sdk/PelicanSDK.h"
#include "sdk/records/PelicanLog.h"
#include "sdk/tests/ServiceTest.h"

namespace halcyon {
namespace {

/// Answers at once, and fails at the step that it is told to.
struct ScriptedSignIn : SignInService {
    // Compares the step's name with failsAt: a match calls fail, anything else passes the results
    // to then. An empty failsAt matches none of the names, so all steps succeed.
    template <class Then, class... Result>
    void Step(const char* name, const Then& then, const Else& fail, const Result&... result) {
        failsAt == name ? fail(failure) : then(result...);
    }
    void Init(const Settings&) override {}
    void GetCurrentUser(Then<std::optional<std::string>> then, Else fail) override {
        Step("user", then, fail, user);
    }
    void SignIn(Then<std::string> then, Else fail) override {
        Step("sign in", then, fail, std::string("new"));
    }
    void SignOut(Then<> then, Else fail) override { Step("sign out", then, fail); }
    void GetAccessToken(Then<std::optional<AccessToken>> then, Else fail) override {
        Step("token", then, fail, access);
    }
    void FetchUnionId(Then<std::string> then, Else fail) override {
        Step("profile", then, fail, std::string("id"));
    }
    // Keeps the callback without calling it. StartAgeCheck calls it with kMayPlay, so it has to
    // come after this; a test can also call verdict itself to change the answer later.
    void InitAgeCheck(const AgeCheckSettings&, Then<int, std::string> then) override { verdict = then; }
    void StartAgeCheck(const std::string&) override { verdict(kMayPlay, ""); }
    void ExitAgeCheck() override {}
    int RemainingTime() override { return seconds; }
    int AgeRange() override { return 8; }

    std::optional<std::string> user;
    std::optional<AccessToken> access = AccessToken{VersionConfig::kid, VersionConfig::macKey};
    std::string failsAt;
    Failure failure{kCancelled, "no"};
    int seconds = 0;
    Then<int, std::string> verdict;
};

class PlatformTest : public ServiceTest {
protected:
    PlatformTest() {
        XFacade::Init();
        // Names are joined without a separator, so a report made twice reads "LoginFailLoginFail"
        // and fails the comparison. The other string keeps the first argument of the latest
        // report, or nothing when there was none.
        channel->Init([this](const std::string& name, const std::vector<Value>& arguments) {
            reports += name;
            first = arguments.empty() ? "" : arguments[0].ToString();
        });
    }
    // Takes the reports away as it returns them, so that the next login waits for its own.
    std::string LogIn() {
        channel->DoLogin(nullptr);
        WaitFor([this] { return !reports.empty(); });
        return std::exchange(reports, {});
    }
    // Runs four frames of a quarter second for each second: Pass(2) runs 8, Pass(0) runs none and
    // only takes what was already reported.
    std::string Pass(int seconds) {
        for (int i = 0; i < seconds * 4; ++i)
            FrameLoop::RunFrame(0.25);
        return std::exchange(reports, {});
    }

    // The channel's unique_ptr owns the service, and this reference only reaches into it. It must
    // be declared before the channel, whose initializer takes its address.
    ScriptedSignIn& service = *new ScriptedSignIn;
    const Ptr<TapTapSDK> channel = Make<TapTapSDK>(std::unique_ptr<SignInService>(&service));
    std::string reports, first;
};

TEST_F(PlatformTest, EveryFailedSignInIsReportedOnce) {
    // The list holds copies, so writing to service.failure in the loop doesn't change it. Two
    // failures at four steps make eight logins.
    for (const auto& failure : {service.failure, SignInService::Failure{{}, "of another kind"}})
        for (const char* step : {"user", "sign in", "token", "profile"}) {
            service.failure = failure;
            service.failsAt = step;
            service.user = service.failsAt == "sign in" ? std::nullopt : std::optional<std::string>("known");
            // The argument is read when the strings are joined, after LogIn has returned, so it
            // belongs to this report. Equality asks for a single report whose first argument is
            // empty or absent.
            EXPECT_EQ(LogIn() + first, "LoginFail") << step;
        }
    service.failsAt = "";
    Spoil("login/v2", R"({"body": "{\"code\":0}"})");
    EXPECT_EQ(LogIn(), "LoginFail");
    // A login whose answer has no token must leave the earlier one in place.
    pelican::HttpGlobalConfig::Token = "earlier";
    Spoil("login/v2", R"({"body": "{\"code\":0,\"data\":{}}"})");
    EXPECT_EQ(LogIn(), "LoginFail");
    EXPECT_EQ(pelican::HttpGlobalConfig::Token, "earlier");
    // The body is JSON inside JSON: three backslashes and a quote become one backslash and a quote
    // in the outer parse, and a plain quote in the inner one. The report has to escape it again,
    // since it is itself parsed as JSON below.
    Spoil("login/v2", R"({"body": "{\"code\":5,\"message\":\"a \\\"quote\\\"\"}"})");
    EXPECT_EQ(LogIn(), "LoginFail");
    EXPECT_TRUE(Json::Parse(first)["errorShowMsg"].Text().ends_with("a \"quote\""));
    Spoil("login/v2", R"({"status": 500})");
    EXPECT_EQ(LogIn() + first, "LoginFail7");
    EXPECT_FALSE(channel->IsLogin());
}

TEST_F(PlatformTest, PlayTimeEndsOnlyItsOwnLogin) {
    service.seconds = 2;
    EXPECT_EQ(LogIn(), "LoginSuccess");
    EXPECT_EQ(channel->token, pelican::HttpGlobalConfig::Token);
    EXPECT_EQ(Pass(2), "");
    // The end comes somewhere between 2 and 7 seconds after the login. Its argument is the 8 that
    // AgeRange returns.
    EXPECT_EQ(Pass(5), "antiAddictionLoginOut");
    EXPECT_EQ(first, "8");

    LogIn();
    // Pass(0) runs no frame, so the logout must be reported within this call.
    service.verdict(1001, "");
    EXPECT_EQ(Pass(0), "LoginOut");
    // The login before was ended by the verdict while its 2 seconds were still running. If that
    // countdown lived on, it would end the new login within the five seconds below.
    service.seconds = 0;
    LogIn();
    EXPECT_EQ(Pass(5), "");
}

/// The launch finds the second address. Earlier log lines must still arrive, and the clock be asked there.
TEST_F(PlatformTest, AnEarlyErrorOutlastsADeadFirstAddress) {
    const ClosedPort closed;
    VersionConfig::EntryURL = "https://127.0.0.1:" + Text::From(closed.Port()) + "," + server.EntryURL();
    VersionConsts::EntryURLList()->SetUrlList(VersionConfig::EntryURL);
    server.Order("clock", Json::OfMembers({{"shift", 86'400'000}}));
    Spoil("system/info", R"({"status": 503})");
    LogToServerUtils::Init();
    PlatformManager::DestroyInstance();
    PlatformManager::GetInstance();
    XLogger::LogError("an early error");

    // The callback writes to this local, so the test must wait for the call before it goes on.
    bool hasFailed = false;
    VersionManager::GetInstance()->RequestVersionDetail([](const Json&) {},
                                                        [&](const std::string&) { hasFailed = true; });
    WaitFor([&] { return hasFailed; });
    EXPECT_EQ(pelican::PelicanConfig::Host, server.EntryURL());
    WaitFor([] {  // a whole frame would hand the log to this test
        // The clock moves first, so that calls due by the new time run in the same round.
        Clock::Advance(0.01);
        World::TimedCalls().Run(Clock::Time());
        return pelican::LogConfig::IsEnable;
    });
    // The server's clock was shifted by 86'400'000. Without the shift the difference would be near
    // zero; with it, 6'400'000 is left as slack.
    EXPECT_LT(pelican::HttpGlobalConfig::TimeDiff, -80'000'000);

    Log::Deliver();
    pelican::PelicanSDK::OnTick();
    std::string logs;
    WaitFor([&] {
        for (const Json& record : Take("logs"))
            logs += record["message"].Text();
        return !logs.empty();
    });
    EXPECT_NE(logs.find("an early error"), logs.npos) << logs;
    // Matches for example "mem: 1.5/2,3/4,5,scene:".
    EXPECT_TRUE(std::regex_search(logs, std::regex(R"(mem: [\d.]+/[\d.]+,[\d.]+/[\d.]+,[\d.]+,scene:)")))
        << logs;
    XLogger::RecordErrorLog({});
}

TEST_F(PlatformTest, NoSecretLeavesByASideDoor) {
    const std::string identity = "110101199003070000";
    // The more kinds of output are on, the more the search at the end covers.
    Log::SetShown(LogKind::Line, true);
    Log::SetShown(LogKind::Warning, true);
    pelican::LogConfig::IsDebug = true;
    testing::internal::CaptureStderr();
    LogToServerUtils::Init();
    scripts.SetGlobal("password", server.web.password);
    scripts.SetGlobal("identity", identity);
    // The listeners share the variable heard, not the table in it, so they write to the fresh
    // table after expect has replaced it. An event of one step thus can't satisfy the next.
    scripts.Run(R"(
        local heard = {}
        for id = 9001, 9007 do GlobalEventListener.AddListener(id, function() heard[id] = true end) end
        function expect(id) waitFor(function() return heard[id] end) heard = {} end
        function logIn(id) PlatformManager.Instance:DoLogin({'developer', password}) expect(id) end)",
                "steps");
    for (const int channelId : {1, 3}) {
        VersionConfig::ChannelId = channelId;
        PlatformManager::DestroyInstance();
        scripts.Run(
            "logIn(9001) PlatformManager.Instance:RequestVerifyIdentity('Ann', identity) expect(9007)",
            "good");
        Json broken;
        // The text stops inside the token's string, so parsing fails right where a real token
        // stands. The token exists because the good login ran just before.
        broken["body"] = R"({"code":0,"data":{"token":")" + *pelican::HttpGlobalConfig::Token;
        for (const std::string& order : {broken.Write(), std::string(R"({"cut": 60})")}) {
            Spoil("login/v2", order);
            scripts.Run("logIn(9002)", "cut");
        }
    }
    WaitFor([] { return pelican::LogConfig::IsEnable; });
    LogToServerUtils::SendLog("the last line");
    pelican::PelicanSDK::OnTick();
    std::string left;
    // The last line marks the end: logs and events are gathered until it has arrived.
    WaitFor([&] {
        Json received = server.Order("received");
        left += received["logs"].Write() + received["events"].Write();
        return left.find("the last line") != std::string::npos;
    });
    Log::SetShown(LogKind::Warning, false);  // the timer's thread warns as it ends, where no hook hears it
    pelican::PelicanSDK::GetInstance()->StopTimer();
    Log::SetShown(LogKind::Warning, true);
    // Fetching the text also ends the capture that was started above.
    left += testing::internal::GetCapturedStderr();
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path))
        if (file.is_regular_file()) left += Files::Read(file.path());

    // Without this check the searches below would pass even if nothing had been logged.
    EXPECT_NE(left.find("idNumber=&token=&"), std::string::npos) << "the lines were written";
    for (const std::string& secret : {server.web.signKey, server.web.password, server.web.macKey, identity})
        EXPECT_EQ(left.find(secret), std::string::npos) << secret;
    // The tokens are the keys of the accounts, so a failure names the account and not the token.
    for (const auto& [token, account] : server.web.accounts)
        EXPECT_EQ(left.find(token), std::string::npos) << account;
    XLogger::RecordErrorLog({});
}

}  // namespace

}  // namespace halcyon
