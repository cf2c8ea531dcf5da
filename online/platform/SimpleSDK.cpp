/*
 * Holds the part of a login that the channels share, and the developers' channel built on it. A
 * channel fills in LoginParams and calls LogIn, which sends the request, keeps the token and
 * reports the outcome by name through callback. Init has to come first, as it sets callback and
 * channelId.
 */
#include "online/platform/SimpleSDK.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "sdk/requests/LoginRequests.h"

namespace halcyon {

// Json quotes and escapes the message, so the pattern has no quotes around {2}. Code 7 with the
// message say "hi" gives {"exErrorCode":"7", "errorShowMsg":"say \"hi\""}; the code is a string,
// too.
static std::string FailureJson(const char* codeName, int code, const std::string& message) {
    return Format(R"({{"{0}":"{1}", "errorShowMsg":{2}}})", codeName, code, Json(message).Write());
}
std::string ExceptionText(int code, const std::string& message) {
    return FailureJson("exErrorCode", code, message);
}
std::string ErrorCodeText(int code, const std::string& message) {
    return FailureJson("errorCode", code, message);
}

void SimpleSDK::LogIn(pelican::LoginRequest& request, Callback<void(int, const std::string&)> onException) {
    const Ptr<SimpleSDK> self(this);
    request.ChannelId = Text::From(channelId);
    request.ExCallback = std::move(onException);
    // The message is captured by reference because it is to be read when the code arrives, not
    // now. It lives in the request, as this callback does. self keeps the channel alive until
    // then.
    request.ErrorCodeCallback = [self, &message = request.errorMsg](int code) {
        self->callback("LoginFail", {ErrorCodeText(code, message)});
    };
    request.SuccessCallback = [self](const pelican::MaybeText& data, const Json& result) {
        if (!data) throw Error("The answer has no data");  // comes back as an error code
        // Stored before the report, so that whoever hears of the success can already use the
        // token.
        self->token = result["token"].Text();
        self->callback("LoginSuccess", {*data});
    };
    request.Execute();
}

void BrindleSDK::Init(sdkCallBack platform) {
    SimpleSDK::Init(std::move(platform));
    channelId = kChannelId;
}

void BrindleSDK::DoLogin(Ptr<ScriptTable> details) {
    // Name and password are entries 1 and 2 of the table. If one is missing, this throws before a
    // request exists, and no "LoginFail" is reported.
    if (!details || !details->Get(1) || !details->Get(2))
        throw Error("The login needs a name and a password");
    const auto request = Make<pelican::LoginDevRequest>();
    request->LoginParams["loginName"] = details->Get(1).ToString();
    request->LoginParams["password"] = details->Get(2).ToString();
    LogIn(*request, [report = callback](int code, const std::string& text) {
        report("LoginFail", {ExceptionText(code, text)});
    });
}

HALCYON_DESCRIBE(SimpleSDK) {
    type.Method("DoLogin", &SimpleSDK::DoLogin, nullptr)
        .Method("DoLogout", &SimpleSDK::DoLogout)
        .Method("GetAllProducts", &SimpleSDK::GetAllProducts)
        .Method("DoPay", &SimpleSDK::DoPay, nullptr)
        .Method("IsLogin", &SimpleSDK::IsLogin)
        .Property("token", &SimpleSDK::token)
        .Property("channelId", &SimpleSDK::channelId);
}
HALCYON_DESCRIBE(BrindleSDK) {}

/// Where a build with an outside app-log service would tell it. This one has none.
struct AppLogPlatform {
    HALCYON_PLAIN(AppLogPlatform)
};
HALCYON_DESCRIBE(AppLogPlatform) {
    // The methods take any arguments and do nothing, so scripts can call them in every build.
    for (const char* name : {"Init", "PostRegisterEvent", "PostPurchaseEvent", "PostLevelUpEvent"})
        type.Method(name, [](ScriptStack&) {});
}

}  // namespace halcyon
