#include "sdk/PelicanSDK.h"

#include "engine/app/Application.h"
#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeFacade.h"
#include "sdk/base/CustomTimer.h"
#include "sdk/base/ThreadHelper.h"
#include "sdk/device/PelicanPlatformInterface.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/records/PelicanLog.h"
#include "sdk/requests/Requests.h"

namespace halcyon::pelican {

constexpr float kPauseBetweenQuestions = 5;  // seconds

/// Not a member: singletons are never destroyed, and the thread must end however the program does.
static std::optional<CustomTimer>& Timer() {
    static std::optional<CustomTimer> timer;
    return timer;
}

void PelicanSDK::Init(std::string host, std::string appId, std::string secret, WhenFailed onFailure,
                      const Callback<void()>& onSuccess) {
    PelicanConfig::AppId = std::move(appId);
    PelicanConfig::Secret = std::move(secret);
    PublicAttrbuteManager::GetSystemInfo();
    PelicanLog::isInited = PelicanAnalytics::isInited = true;
    PelicanPlatformInterface::Instance().Init();
    SdkLine("SDK初始化完成");

    m_OnFailure = std::move(onFailure);
    m_OnSuccess = [onSuccess] {
        onSuccess();
        PelicanAnalytics::AppStartTrack();
    };
    SetHost(std::move(host));

    InitTimer();
    Application::AddQuitRequestHandler(&Application_wantsToQuit);
}

void PelicanSDK::SetHost(std::string host) {
    PelicanConfig::Host = std::move(host);
    AskForClock();
}

void PelicanSDK::AskForClock() {
    const auto request = Make<SystemInfoRequest>();
    const auto fail = [self = Ptr<PelicanSDK>(this), question = ++m_QuestionCount,
                       &message = request->errorMsg](int code) {
        std::exchange(self->m_OnFailure, {})(code, message);
        if (code == ErrorId::HostNotSet) return;
        TimeFacade::CallLater(kPauseBetweenQuestions, [self, question] {
            if (self->m_QuestionCount == question) self->AskForClock();
        });
    };
    request->ErrorCodeCallback = fail;
    request->ExCallback = [fail](int code, const std::string&) { fail(code); };
    request->SuccessCallback = [self = Ptr<PelicanSDK>(this)](const MaybeText& data, const Json& result) {
        SdkLine("系统信息:s:" + data.value_or("") + ",result:" + result.Write());
        std::exchange(self->m_OnSuccess, {})();
    };
    request->Execute();
}

void PelicanSDK::InitTimer() {
    if (Timer() || (!AnalyticsConfig::IsEnable && !LogConfig::IsEnable)) return;
    CustomTimer& timer = Timer().emplace();
    timer.Interval = LogConfig::FlushInterval;
    timer.Elapsed = &OnTick;
    timer.Start();
    SdkLine("定时器启动");
}

void PelicanSDK::StopTimer() {
    if (!Timer()) return;
    Timer().reset();
    SdkLine("停止埋点定时器");
}

void PelicanSDK::OnTick() {
    ThreadHelper::RunOnMainThread([] {
        if (LogConfig::IsEnable) PelicanLog::Flush();
        if (AnalyticsConfig::IsEnable) PelicanAnalytics::Flush();
    });
}

bool PelicanSDK::Application_wantsToQuit() {
    PelicanAnalytics::AppEndTrack();
    GetInstance()->StopTimer();
    return true;
}

HALCYON_DESCRIBE(PelicanSDK) {
    DescribeSingleton(type)
        .Method("Init",
                Overload<std::string, std::string, std::string, WhenFailed, const Callback<void()>&>(
                    &PelicanSDK::Init),
                nullptr)
        .Method("InitTimer", &PelicanSDK::InitTimer)
        .Extension("OnTick", [](PelicanSDK&) { OnTick(); })
        .Extension("Application_wantsToQuit", [](PelicanSDK&) { return Application_wantsToQuit(); })
        .Method("PrintSystemInfoTest", &PublicAttrbuteManager::PrintSystemInfoTest)
        .Method("AnalyticsFlushTest", &PelicanAnalytics::Flush)
        .Method("LogFlushTest", &PelicanLog::Flush)
        .Method("AddAnalyticeFlushCount",
                [] { PelicanAnalytics::FlushFail(PelicanAnalytics::GetAllData()); });
}

}  // namespace halcyon::pelican
