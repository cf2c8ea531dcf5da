#include "sdk/requests/BaseRequest.h"

#include <algorithm>
#include <filesystem>

#include "engine/platform/Files.h"
#include "framework/storage/ScriptPath.h"
#include "sdk/base/Localize.h"
#include "sdk/http/HttpRequest.h"

namespace halcyon::pelican {

Ptr<HttpRequest> BaseRequest::PackageRequest() {
    const Endpoint endpoint = GetEndpoint();
    const Ptr<HttpRequest> request =
        HttpRequest::Of(PelicanConfig::Host)->Method(endpoint.method)->Path(endpoint.path);
    for (const auto& [name, value] : endpoint.query)
        request->Query(name, value);
    for (const auto& [name, value] : endpoint.json)
        request->Json(name, value);
    for (const auto& [name, value] : endpoint.form)
        if (value) request->Form(name, value);
    if (endpoint.isSigned) request->Sign(PelicanConfig::AppId, PelicanConfig::Secret);
    return request->Build();
}

void BaseRequest::Execute(bool isAsync) {
    if (RefuseAtOnce(PelicanConfig::Host.empty(), ErrorId::HostNotSet, "host is null")) return;
    Send(&BaseRequest::ParseResult, [isAsync](HttpRequest& request) { request.DoExecute(isAsync); });
}

void BaseRequest::DownloadFile(const MaybeText& filePath) {
    if (RefuseAtOnce(PelicanConfig::Host.empty(), ErrorId::HostNotSet, "host is null") ||
        RefuseAtOnce(!filePath || filePath->empty(), kUnreadable, "filePath is null"))
        return;
    Send(&BaseRequest::DownloadFinish, [&filePath](HttpRequest& request) {
        if (const std::string folder = std::filesystem::path(*filePath).parent_path(); !folder.empty())
            Files::MakeFolder(ScriptPath(folder));
        request.DownloadFile(*filePath);
    });
}

bool BaseRequest::RefuseAtOnce(bool isRefused, int code, const char* text) {
    if (!isRefused) return false;
    errorMsg = text;
    ExCallback(code, text);
    return true;
}

void BaseRequest::Send(void (BaseRequest::*onAnswer)(const std::string&),
                       const std::function<void(HttpRequest&)>& send) {
    try {
        const Ptr<HttpRequest> request = PackageRequest();
        request->ResponseCallback = {this, onAnswer};
        request->ExceptionCallback = {this, &BaseRequest::ExecuteResultOfException};
        send(*request);
    } catch (const std::exception&) {
        ExecuteResultOfErrorCode(kNotSent);
        SdkWarning("Execute error:" + FailureText());
    }
}

void BaseRequest::ParseResult(const std::string& body) {
    const auto textOf = [](const Json& value) {
        return value.GetKind() == Json::Kind::Text ? value.Text() : value.Write();
    };
    int code = 0;
    try {
        const Json answer = ParseDiscreetly(body);
        if (!answer["code"]) throw Error("The answer has no code");
        code = int(JsonShape(JsonShape::Int32).Convert(answer["code"]).Integer());
        if (code == 0) {
            const bool hasData = std::ranges::count(answer.Members(), "data", &JsonMember::name) > 0;
            return Callback(hasData ? MaybeText(textOf(answer["data"])) : std::nullopt);
        }
        errorMsg = Localize::ErrorTipsFor(Localize::ErrorTypeError, code) +
                   (answer["message"] ? textOf(answer["message"]) : "");
        SdkWarning("ParseResult error:" + errorMsg);
    } catch (const std::exception&) {
        code = kUnreadable;
        errorMsg = FailureText();
        SdkWarning("ParseResult error:" + errorMsg + ",err:" + body);
    }
    ExecuteResultOfErrorCode(code);  // outside: its own failure must not be reported to it again
}

void BaseRequest::Callback(const MaybeText& data) {
    if (!SuccessCallback) return;
    if (!data) return SuccessCallback({}, {});
    std::string text = *data;
    Json result = ReadResult(text);
    subClassSuccessOverridMethod(result);
    SuccessCallback(text, result);
}

Json BaseRequest::ReadResult(std::string& data) const {
    const Endpoint endpoint = GetEndpoint();
    return endpoint.result ? endpoint.result->Convert(ParseDiscreetly(data)) : Json::EmptyObject();
}

void BaseRequest::DownloadFinish(const std::string& json) {
    std::string text = json;
    Json result = ReadResult(text);
    subClassSuccessOverridMethod(result);
    SuccessCallback(json, result);
}

void BaseRequest::ExecuteResultOfException(int code, const std::string& text) {
    errorMsg = Localize::ErrorTipsFor(Localize::ErrorTypeException, code) + "\n" + text;
    ExCallback(code, text);
}

HALCYON_DESCRIBE(BaseRequest) {
    type.Method("Execute", &BaseRequest::Execute, true)
        .Method("DownloadFile", &BaseRequest::DownloadFile)
        .Property("SuccessCallback", &BaseRequest::SuccessCallback)
        .Property("ErrorCodeCallback", &BaseRequest::ErrorCodeCallback)
        .Property("ExCallback", &BaseRequest::ExCallback)
        .Property("errorMsg", &BaseRequest::errorMsg)
        .Property("LogModeIsDebug", &LogModeIsDebug)
        .Method("PackageRequest", &BaseRequest::PackageRequest)
        .Method("ParseResult", &BaseRequest::ParseResult)
        .Method("Callback", &BaseRequest::Callback)
        .Method("DownloadFinish", &BaseRequest::DownloadFinish)
        .Method("ExecuteResultOfErrorCode", &BaseRequest::ExecuteResultOfErrorCode)
        .Method("ExecuteResultOfException", &BaseRequest::ExecuteResultOfException)
        .Extension("subClassSuccessOverridMethod",
                   [](BaseRequest& request, Json result) { request.subClassSuccessOverridMethod(result); });
}

}  // namespace halcyon::pelican
