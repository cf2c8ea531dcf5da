#include "sdk/http/HttpRequest.h"

#include <map>

#include "engine/core/Digest.h"
#include "engine/core/Encoding.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/platform/MainThread.h"
#include "engine/script/ConvertJson.h"
#include "framework/storage/ScriptPath.h"

namespace halcyon::pelican {
namespace {

constexpr int kConnectionsPerHost = 10, kDefaultTimeout = 60'000;
constexpr const char* kEmptyAnswer = "Response is Empty";

WebClient& Client() {
    static WebClient client(kConnectionsPerHost);
    return client;
}

std::string TextOf(const Json& value) {
    if (value.GetKind() == Json::Kind::Bool) return Text::From(value.Bool());
    return value.GetKind() == Json::Kind::Text ? value.Text() : value.Write();
}

/// Of those that are not failures of the transport.
std::string StatusName(int status) {
    static const std::map<int, const char*> names{
        {201, "Created"},         {202, "Accepted"},          {203, "NonAuthoritativeInformation"},
        {204, "NoContent"},       {205, "ResetContent"},      {206, "PartialContent"},
        {300, "MultipleChoices"}, {301, "MovedPermanently"},  {302, "Found"},
        {303, "SeeOther"},        {307, "TemporaryRedirect"}, {308, "PermanentRedirect"}};
    return names.contains(status) ? names.at(status) : Text::From(status);
}

/// For the log.
std::string FormText(const OrderedMap<std::string, std::string>& form) {
    std::string text;
    for (const auto& [key, value] : form)
        text += (text.empty() ? "{\"" : ", \"") + key + "\" : " + value;
    return text.empty() ? text : text + "}";
}

}  // namespace

// ---- Filling it ----

HttpRequest::Self HttpRequest::Of(std::string host) {
    if (host.ends_with('/')) host.pop_back();
    const auto request = Make<HttpRequest>();
    request->m_Host = std::move(host);
    return request;
}

HttpRequest::Self HttpRequest::Method(std::string method) {
    m_Method = std::move(method);
    return this;
}
HttpRequest::Self HttpRequest::Timeout(int milliseconds) {
    m_Timeout = milliseconds;
    return this;
}
HttpRequest::Self HttpRequest::Path(std::string path) {
    m_Path = std::move(path);
    return this;
}
HttpRequest::Self HttpRequest::Print(bool isPrinted) {
    m_IsPrinted = isPrinted;
    return this;
}

HttpRequest::Self HttpRequest::Query(const MaybeText& key, const Argument& value) {
    if (key && value) m_Query[*key] = TextOf(value);
    return this;
}
HttpRequest::Self HttpRequest::Json(const MaybeText& key, const Argument& value) {
    if (key && value) m_Json[*key] = value;
    return this;
}
HttpRequest::Self HttpRequest::Form(const std::string& key, const Argument& value) {
    if (!value) throw Error("The form field " + key + " has no value");
    m_Form[key] = TextOf(value);
    return this;
}
HttpRequest::Self HttpRequest::QueryOrForm(const std::string& key, const Argument& value) {
    return IsPost() ? Form(key, value) : Query(key, value);
}

HttpRequest::Self HttpRequest::Sign(const MaybeText& appId, const MaybeText& secret) {
    const std::int64_t time = HttpGlobalConfig::TsGeneratorDiffed();
    SdkLine("当前时间-计算出的时间戳=时间差：" +
            Text::From(ClockDifference(HttpGlobalConfig::TsGenerator(), time)));
    Query("appid", ToJson(appId))->Query("ts", time);
    return Query("sign", CreateSign(secret));
}

std::string HttpRequest::CreateSign(const MaybeText& secret) const {
    std::map<std::string, std::string> sorted;
    for (const auto& [key, value] : m_Query)
        sorted[key] = value;
    std::string text = m_Path + "?";
    for (const auto& [key, value] : sorted)
        text += key + "=" + value + "&";
    return Digest::Of(DigestKind::Sha256, text + secret.value_or(""));
}

std::string HttpRequest::CreateUrl() const {
    std::string url = m_Host + m_Path;
    char separator = '?';
    for (const auto& [key, value] : m_Query)
        url += std::exchange(separator, '&') + key + "=" + EncodeQuery(value);
    return url;
}

// ---- The transport's request ----

HttpRequest::Self HttpRequest::Build() {
    m_Request = WebRequest::Get(CreateUrl());
    m_IsUpload = false;
    return this;
}

HttpRequest::Self HttpRequest::UploadFile(const std::string& filePath, const std::string& paramName,
                                          const std::string& contentType) {
    const std::string file = ScriptPathToRead(filePath);
    if (!Files::Exists(file)) throw Error("There is no file " + filePath);
    m_Request = WebRequest::PostMultipart(CreateUrl(),
                                          {{.name = paramName, .file = file, .contentType = contentType}});
    m_IsUpload = true;
    return Method("POST");
}

WebRequest& HttpRequest::Built() {
    if (!m_Request) throw Error("The request has not been built");
    return *m_Request;
}

HttpRequest::Self HttpRequest::Header(const std::string& key, std::string value) {
    std::erase_if(Built().headers,
                  [&](const auto& header) { return Text::EqualIgnoringCase(header.first, key); });
    Built().headers.emplace_back(key, std::move(value));
    return this;
}
HttpRequest::Self HttpRequest::KeepAlive(bool keeps) {
    Built().keepAlive = keeps;
    return this;
}
HttpRequest::Self HttpRequest::ContentLength(std::int64_t length) {
    m_ContentLength = length;
    return this;
}
HttpRequest::Self HttpRequest::Proxy(const std::string& host, int port) {
    Built().proxy = host + ":" + Text::From(port);
    return this;
}

std::string HttpRequest::GetPostDataWithContentType() {
    std::string body;
    for (const auto& [key, value] : m_Form)
        body += (body.empty() ? "" : "&") + key + "=" + EncodeForm(value);
    if (!body.empty()) {
        ContentType("application/x-www-form-urlencoded");
    } else if (m_Json) {
        ContentType("application/json");
        body = m_Json.Write();
    }
    return body;
}

// ---- Sending it ----

WebRequest HttpRequest::Prepare() {
    WebRequest request = Built();
    if (!m_Method.empty()) request.method = m_Method;
    request.timeoutMilliseconds = kDefaultTimeout;
    return request;
}

void HttpRequest::DoExecute(bool isAsync) {
    const Self self(this);
    if (!m_Form.IsEmpty() && m_Json) {
        const std::string text = "form 和 json不可混合使用";
        SdkLine("request " + m_Method + " url: " + text);
        return ExceptionCallback(ErrorId::UnFromWithJson, text);
    }
    if (m_IsPrinted)
        SdkLine("request " + m_Method + " url: " + Built().address + " body:" + m_Json.Write() +
                ",from:" + FormText(m_Form));
    if (std::string body = GetPostDataWithContentType(); !body.empty()) {
        m_ContentLength = std::ssize(body);
        Built().body = {{.text = std::move(body)}};
    }
    WebRequest request = Prepare();
    request.userAgent = "Pelican SDK";
    if (m_Timeout > 0 && !m_IsUpload) request.timeoutMilliseconds = m_Timeout;  // a file may take its time

    const auto report = [self](const WebAnswer& answer) { self->Report(answer); };
    if (isAsync && !m_IsUpload) return Client().Send(std::move(request), report);
    MainThread::Post(
        [report, answer = WebAnswer(Client().Start(std::move(request))->Answer())] { report(answer); });
}

void HttpRequest::DownloadFile(const std::string& filePath) {
    if (filePath.empty()) throw Error("A download needs a file");
    WebRequest request = Prepare();
    request.saveTo = ScriptPath(filePath);
    request.savesEmptyBody = false;
    const auto transfer = Client().Start(std::move(request));
    const WebAnswer answer = transfer->Answer();
    MainThread::Post([self = Self(this), answer, isEmpty = transfer->ReceivedBytes() == 0, filePath] {
        if (!answer) return self->ReportFailure(answer);
        if (isEmpty) return self->ExceptionCallback(ErrorId::ResponseEmpty, kEmptyAnswer);
        self->ResponseCallback(Argument::OfMembers({{"filePath", filePath}}).Write());
    });
}

void HttpRequest::Report(const WebAnswer& answer) const {
    if (!answer) return ReportFailure(answer);
    if (answer.status != 200) {
        const std::string name = StatusName(answer.status);
        SdkLine(Format("url:{0}{1} errorMessage: Unexpected code: {2}", m_Host, m_Path, name));
        return ExceptionCallback(answer.status, "Unexpected code: " + name);
    }
    if (answer.body.empty()) return ExceptionCallback(ErrorId::ResponseEmpty, kEmptyAnswer);
    if (m_IsPrinted) SdkLine("Pelican response url:" + m_Request->address + " body: " + answer.body);
    ResponseCallback(answer.body);
}

void HttpRequest::ReportFailure(const WebAnswer& answer) const {
    const int code = answer.isOwnFault ? int(ErrorId::UnknownError) : int(answer.failure);
    if (m_IsPrinted)
        SdkLine(Format(
            answer.isOwnFault ? "url:{0}{1} errorMessage:{3}" : "url:{0}{1} errorCode:{2} errorMessage:{3}",
            m_Host, m_Path, code, answer.error));
    ExceptionCallback(code, answer.error);
}

HALCYON_DESCRIBE(HttpRequest) {
    type.Method("Of", &Of)
        .Method("Get", &Get)
        .Method("Post", &Post)
        .Method("Method", &HttpRequest::Method)
        .Method("IsPost", &HttpRequest::IsPost)
        .Method("Timeout", &HttpRequest::Timeout)
        .Method("Path", &HttpRequest::Path)
        .Method("Print", &HttpRequest::Print)
        .Method("Query", &HttpRequest::Query)
        .Method("Json", &HttpRequest::Json)
        .Method("Form", &HttpRequest::Form)
        .Method("QueryOrForm", &HttpRequest::QueryOrForm)
        .Method("Sign", &HttpRequest::Sign)
        .Method("CreateSign", &HttpRequest::CreateSign)
        .Method("CreateUrl", &HttpRequest::CreateUrl)
        .Method("Build", &HttpRequest::Build)
        .Method("UploadFile", &HttpRequest::UploadFile)
        .Method("Header", &HttpRequest::Header)
        .Method("ContentType", &HttpRequest::ContentType)
        .Method("Auth", &HttpRequest::Auth)
        .Method("BearerAuth", &HttpRequest::BearerAuth)
        .Method("KeepAlive", &HttpRequest::KeepAlive)
        .Method("IsKeepAlive", &HttpRequest::IsKeepAlive)
        .Method("ContentLength", Overload<>(&HttpRequest::ContentLength))
        .Method("ContentLength", Overload<std::int64_t>(&HttpRequest::ContentLength))
        .Method("Proxy", &HttpRequest::Proxy)
        .Method("GetPostDataWithContentType", &HttpRequest::GetPostDataWithContentType)
        .Method("DoExecute", &HttpRequest::DoExecute)
        .Method("DownloadFile", &HttpRequest::DownloadFile)
        .Property("ResponseCallback", &HttpRequest::ResponseCallback)
        .Property("ExceptionCallback", &HttpRequest::ExceptionCallback);
}

}  // namespace halcyon::pelican
