/*
 * Takes a player through sign-in, age check and account login, then counts down the play time.
 * DoLogin finds or signs in the user, CheckAge fetches the access token and starts the age check,
 * and the verdict comes back through AntiAddictionInitCallBack, which calls LoginFinish. The token
 * waits in m_AccessToken meanwhile. Init has to run first, since it registers the callback for the
 * verdict.
 */
#include "online/platform/TapTapSDK.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/VersionConfig.h"
#include "framework/time/TimeFacade.h"
#include "sdk/requests/LoginRequests.h"

namespace halcyon {
namespace {

constexpr int kChannelId = 3, kAccountSwitched = 1001;

// These texts are for the log alone. Only kMayPlay and kAccountSwitched also lead to an action.
constexpr std::pair<int, const char*> kVerdictLines[] = {
    {SignInService::kMayPlay, "TapTap 用户登场成功"},
    {1000, "TapTap 用户登场"},
    {kAccountSwitched, " TapTap 用户切换账号"},
    {1030, " TapTap 用户时间已经用完 "},
    {1050, " TapTap 时长限制"},
    {1100, " TapTap 用户年龄限制"},
};

// Reads the code without a check, so callers have to make sure that the failure has one.
void LogFailure(const SignInService::Failure& failure, const char* what, const char* cancelledLine) {
    Log::Line(Format("{0} exception:{1} message:{2}", what, *failure.code, failure.message));
    if (failure.code == SignInService::kCancelled) Log::Line(cancelledLine);
}

}  // namespace

void TapTapSDK::Init(sdkCallBack platform) {
    SimpleSDK::Init(std::move(platform));
    channelId = kChannelId;
    m_Service->Init(
        {VersionConfig::SignInClientId, VersionConfig::SignInClientToken, VersionConfig::SignInURL, "CN"});
    m_Service->InitAgeCheck(
        {.gameId = VersionConfig::SignInClientId, .usesSignIn = true, .usesAgeRange = true},
        [this](int code, const std::string& result) { AntiAddictionInitCallBack(code, result); });
}

void TapTapSDK::DoLogin(Ptr<ScriptTable>) {
    const auto fail = [this](const SignInService::Failure& failure) { FailLogin(failure); };
    const auto signedIn = [this](const std::string& user) {
        CheckAge([user] { Log::Line("login success:" + user); });
    };
    m_Service->GetCurrentUser(
        [this, fail, signedIn](const std::optional<std::string>& user) {
            // A user who is still signed in skips the sign-in but not the age check.
            if (!user) return m_Service->SignIn(signedIn, fail);
            Log::Line("已登录");
            CheckAge({});
        },
        fail);
}

/// The verdict takes the login on from here.
void TapTapSDK::CheckAge(Callback<void()> then) {
    const auto fail = [this](const SignInService::Failure& failure) { FailLogin(failure); };
    const auto start = [this, then](const std::string& unionId) {
        m_Service->StartAgeCheck(unionId);
        then();
    };
    m_Service->GetAccessToken(
        [this, start, fail](const std::optional<SignInService::AccessToken>& access) {
            // Kept because the verdict brings no token with it. If there is none, the age check
            // still starts, and LoginFinish reports the failure.
            m_AccessToken = access;
            m_Service->FetchUnionId(start, fail);
        },
        fail);
}

void TapTapSDK::FailLogin(const SignInService::Failure& failure) {
    // A failure with a code is logged as a plain line, with a second one if it is kCancelled; one
    // without a code counts as an error. Scripts get the same "LoginFail" without arguments for
    // both.
    failure.code ? LogFailure(failure, "encounter", "登录取消") : Log::Error(failure.message);
    callback("LoginFail", {});
}

void TapTapSDK::AntiAddictionInitCallBack(int code, const std::string& result) {
    // 500 goes on with the login and 1001 logs out. Others, such as 1050, only leave a line in the
    // log.
    if (code == SignInService::kMayPlay) LoginFinish(m_AccessToken);
    if (code == kAccountSwitched) DoLogout();
    const auto* const known = std::ranges::find(kVerdictLines, code, &std::pair<int, const char*>::first);
    Log::Line("AntiAddictionCallBack:" + (known != std::end(kVerdictLines)
                                              ? known->second
                                              : Format(" code:{0} result:{1}", code, result)));
}

void TapTapSDK::LoginFinish(const std::optional<SignInService::AccessToken>& access) {
    if (!access) {
        Log::Line("登录失败");
        return callback("LoginFail", {});
    }
    StopCountdown();  // it may be another account's
    m_SecondsLeft = m_Service->RemainingTime();
    // 0 stands for no limit, so no countdown is started then.
    if (m_SecondsLeft >= 1) {
        m_AgeRange = m_Service->AgeRange();
        m_Countdown = TimeFacade::CallRepeat(1, {this, &TapTapSDK::AntiAddictionTimeRun});
    }
    const auto request = Make<pelican::LoginTapTapRequest>();
    request->LoginParams["kid"] = access->kid;
    request->LoginParams["macKey"] = access->macKey;
    LogIn(*request, [report = callback](int code, const std::string& text) {
        report("LoginFail", {code, text});
    });
}

void TapTapSDK::AntiAddictionTimeRun(int) {
    // The value is compared before it is lowered. With 2 seconds left, the ticks see 2, 1 and 0,
    // and the third one ends the play time.
    if (m_SecondsLeft-- >= 1) return;
    // Stopped before the report, so that the end of the play time is reported once.
    StopCountdown();
    callback("antiAddictionLoginOut", {m_AgeRange});
}

void TapTapSDK::StopCountdown() {
    // The exchange empties m_Countdown, so a second call, or one without a running timer, does
    // nothing.
    if (const auto timer = std::exchange(m_Countdown, std::nullopt)) TimeFacade::StopTimer(*timer);
}

void TapTapSDK::DoLogout() {
    // Runs only if the sign-out succeeds. After a failure the age check goes on and no "LoginOut"
    // is reported.
    const auto signedOut = [this] {
        m_Service->ExitAgeCheck();
        callback("LoginOut", {});
    };
    m_Service->SignOut(signedOut, [](const SignInService::Failure& failure) {
        if (failure.code) LogFailure(failure, "logout", "登出失败");
    });
}

HALCYON_DESCRIBE(TapTapSDK) {}

}  // namespace halcyon
