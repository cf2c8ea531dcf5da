/*
 * Passes the scripts' calls on to one login channel and to the account service, and turns what
 * comes back into global events. Init starts the account service, picks the channel and gives it a
 * callback that ends in SDKCallBack, where the table kReports maps report names to events. The
 * Request methods fill in a request and leave its outcomes to Ask. Init has to run before the
 * login and payment calls, RequestVerifyIdentity and RequestLoginNotice, since these use m_Channel
 * without a check.
 */
#include "online/platform/PlatformManager.h"

#include "engine/app/Application.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/constants/VersionConfig.h"
#include "framework/events/EventIds.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "net/PlatformUtil.h"
#include "net/UrlList.h"
#include "online/platform/LogToServer.h"
#include "online/platform/TapTapSDK.h"
#include "sdk/PelicanSDK.h"
#include "sdk/base/Localize.h"
#include "sdk/requests/Requests.h"
#include "ui/dialog/UI_AlertTip.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {
namespace {

using pelican::Localize;

/// However it ends, the event tells.
void Ask(const Ptr<pelican::BaseRequest>& request, int event) {
    // An answer without data still dispatches, with an empty Value, so that the listener learns
    // that the request has ended.
    request->SuccessCallback = [event](const pelican::MaybeText& data, const Json&) {
        GlobalEventListener::DispatchEvent(event, data ? Value(*data) : Value());
    };
    // A failure goes out on the same event as a success, as JSON text, so listeners have to look
    // into the value to tell them apart. The request's own message is passed over for the
    // localized tip of the code.
    request->ExCallback = [event](int code, const std::string&) {
        GlobalEventListener::DispatchEvent(
            event, ExceptionText(code, Localize::ErrorTipsFor(Localize::ErrorTypeException, code)));
    };
    // These codes have their own tips and their own JSON key, so the same number can mean
    // something else here than as an exception.
    request->ErrorCodeCallback = [event](int code) {
        GlobalEventListener::DispatchEvent(
            event, ErrorCodeText(code, Localize::ErrorTipsFor(Localize::ErrorTypeError, code)));
    };
    // Comes last, so that the callbacks are in place whenever the outcome arrives.
    request->Execute();
}

// What the event takes over from the first argument of the report.
enum class Carries { Nothing, Text, Number };
// A name without a row here raises no event, so a new kind of report needs one. "InitFailed" has
// none because SDKCallBack deals with it earlier.
constexpr struct {
    std::string_view name;
    int event;
    Carries carries;
    bool endsLogin;
} kReports[] = {
    {"LoginSuccess", SDKEventDefine::On_SDK_Login_Success, Carries::Text, false},
    {"LoginFail", SDKEventDefine::On_SDK_Login_Fail, Carries::Text, true},
    {"LoginOut", SDKEventDefine::On_SDK_Logout, Carries::Nothing, true},
    {"antiAddictionLoginOut", SDKEventDefine::On_SDK_AntiAddiction_LoginOut, Carries::Number, true},
    {"PayFinish", SDKEventDefine::On_SDK_Pay, Carries::Text, false},
    {"ProductsList", SDKEventDefine::On_SDK_Get_Products, Carries::Text, false},
};

}  // namespace

void PlatformManager::Init() {
    const std::string& addresses = VersionConfig::EntryURL;
    // The setting is read as a list of addresses, and the SDK gets the current one. An empty
    // setting bypasses UrlList and gives an empty address.
    const std::string first = addresses.empty() ? "" : Make<UrlList>(addresses, "EntryURL")->GetCurrentURL();
    const auto onFailure = [](int code, const std::string& message) {
        if (code != pelican::ErrorId::HostNotSet)  // a build may well have no account service
            XLogger::LogError(Format("PelicanSDK 初始化失败 errorcode:{0}message:{1}", code, message));
    };
    // Whatever onFailure is told, Init goes on to set up the channel, so a login channel exists
    // even without an account service.
    pelican::PelicanSDK::GetInstance()->Init(first, VersionConfig::PlatformAppid,
                                             VersionConfig::PlatformSignKey, onFailure, &LogToServer::Init);

    // Every id but BrindleSDK's leads to TapTapSDK: 1 gives the developers' channel, while 3 and
    // an unknown 7 both give the players' one, which then calls itself 3.
    if (VersionConfig::ChannelId == BrindleSDK::kChannelId)
        m_Channel = Make<BrindleSDK>();
    else
        m_Channel = Make<TapTapSDK>(MakeGuestSignIn());
    // The manager is looked up at the time of the report instead of being captured, so the
    // channel, which the manager holds, keeps no pointer back to it.
    m_Channel->Init([](const std::string& name, const std::vector<Value>& arguments) {
        GetInstance()->SDKCallBack(name, arguments);
    });
    LogToServerUtils::SendLog("Taptap simple SDK init finish...");
}

void PlatformManager::SDKCallBack(const std::string& name, const std::vector<Value>& arguments) {
    // Reports differ in length, and some have no arguments at all. A missing one reads as an empty
    // Value instead of reaching past the end of the vector.
    const auto argument = [&](std::size_t index) {
        return index < arguments.size() ? arguments[index] : Value();
    };
    if (name == "InitFailed") {
        // The second argument is shown first: {5, "no network"} becomes "no network(5)". The
        // dialog's only way on is to quit.
        const std::string content = argument(1).ToString() + "(" + argument(0).ToString() + ")",
                          label = LangFacade::GetLang("quit");
        return UI_AlertTip::ShowCommonOK(std::string_view(content), std::string_view(label),
                                         [](const auto&...) { Application::Quit(); });
    }
    for (const auto& report : kReports) {
        if (report.name != name) continue;
        // Cleared before the event goes out, so that a listener who reads loginSuccess already
        // finds it false.
        if (report.endsLogin) loginSuccess = false;
        Value carried;
        // Without a first argument the event carries an empty Value even in a row marked Text, as
        // when TapTapSDK reports a cancelled sign-in. Otherwise the row decides the type: an age
        // range of 8 arrives as the number 8, a product list as text.
        if (const Value first = argument(0); first && report.carries != Carries::Nothing)
            carried = report.carries == Carries::Number ? Value(first.ToInt()) : Value(first.ToString());
        GlobalEventListener::DispatchEvent(report.event, carried);
    }
}

void PlatformManager::RequestVerifyIdentity(pelican::MaybeText name, pelican::MaybeText idNumber) {
    const auto request = Make<pelican::VerifyIdentityRequest>();
    request->Name = std::move(name);
    request->IdNumber = std::move(idNumber);
    // SimpleSDK::LogIn stores this token when a login succeeds. Before the first login it is
    // empty.
    request->Token = m_Channel->token;
    Ask(request, SDKEventDefine::On_SDK_Verify_Identity);
}

void PlatformManager::RequestServerList() {
    Ask(Make<pelican::NewAreaServerListRequest>(), SDKEventDefine::On_SDK_Server_List);
}

void PlatformManager::RequestLoginNotice() {
    const auto request = Make<pelican::NoticeLoginV2Request>();
    // The id comes from the channel, not from VersionConfig, so with a setting of 7 the service is
    // asked about channel 3.
    request->ChannelId = Text::From(ChannelId());
    Ask(request, SDKEventDefine::On_SDK_Login_Notice);
}

void PlatformManager::RequestActivityNotice(int serverId) {
    const auto request = Make<pelican::EventNoticeRequest>();
    request->ServerId = Text::From(serverId);
    Ask(request, SDKEventDefine::On_SDK_Activity_Notice);
}

void PlatformManager::RequestVersionDetail() {
    Ask(pelican::VersionDetailRequest::OfThisBuild(), SDKEventDefine::On_SDK_Version_Detail);
}

std::string PlatformManager::GetSignature(const std::string& address) const {
    return PlatformUtil::GetSignature(address);
}
std::string PlatformManager::GetErrorMessage(int code) const {
    // Looks among the tips for exceptions, the ones Ask uses with "exErrorCode". Codes that came
    // as "errorCode" belong to the other list.
    return Localize::ErrorTipsFor(Localize::ErrorTypeException, code);
}
void PlatformManager::QuitGame(const Value&) {
    Application::Quit();
}

HALCYON_DESCRIBE(PlatformManager) {
    using P = PlatformManager;
    // The strings are the names that scripts use, so they have to stay as they are even if a C++
    // method is renamed.
    DescribeSingleton(type)
        .Property("loginSuccess", &P::loginSuccess)
        .Method("Init", &P::Init)
        .Method("OnInit", &P::OnInit)
        .Method("DoLogin", &P::DoLogin, nullptr)
        .Method("DoLogout", &P::DoLogout)
        .Method("GetAllProducts", &P::GetAllProducts)
        .Method("DoPay", &P::DoPay, nullptr)
        .Method("ChannelId", &P::ChannelId)
        .Method("GetSignature", &P::GetSignature)
        .Method("GetErrorMessage", &P::GetErrorMessage)
        .Method("RequestVerifyIdentity", &P::RequestVerifyIdentity)
        .Method("RequestServerList", &P::RequestServerList)
        .Method("RequestLoginNotice", &P::RequestLoginNotice)
        .Method("RequestActivityNotice", &P::RequestActivityNotice)
        .Method("RequestVersionDetail", &P::RequestVersionDetail)
        .Method("QuitGame", &P::QuitGame, nullptr)
        .Method("SDKCallBack", &P::SDKCallBack, nullptr);
    // Scripts call these for channels that want to know; ours don't.
    for (const char* name : {"SetRoleMessageToSDK", "SubmitMessageToSDK", "SubmitEventToSDK",
                             "OpenWebViewForUrl", "OpenPrivacyAgreementWeb", "OpenUserAgreementWeb"})
        type.Extension(
            name, [](P&, const Value&, const Value&) {}, nullptr, nullptr);
}

}  // namespace halcyon
