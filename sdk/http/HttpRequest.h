#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/platform/WebClient.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon::pelican {

/// One request to the account service. Fill it, Sign, Build, execute; exactly one of the two callbacks
/// follows, on the main thread. It lives until then.
class HttpRequest final : public Counted {
    HALCYON_CLASS(HttpRequest, Counted)
public:
    using Self = Ptr<HttpRequest>;
    using Argument = halcyon::Json;  ///< null is absent

    static Self Of(std::string host);
    static Self Get(std::string host) { return Of(std::move(host))->Method("GET"); }
    static Self Post(std::string host) { return Of(std::move(host))->Method("POST"); }

    Self Method(std::string method);
    bool IsPost() const { return m_Method == "POST"; }
    Self Timeout(int milliseconds);  ///< 0 or less: a minute
    Self Path(std::string path);
    Self Print(bool isPrinted);

    // Each keeps its order; a key that comes again keeps its place. A body is a form or JSON, never both.
    Self Query(const MaybeText& key, const Argument& value);
    Self Json(const MaybeText& key, const Argument& value);
    Self Form(const std::string& key, const Argument& value);
    Self QueryOrForm(const std::string& key, const Argument& value);

    /// Signs the path and the query as it is now; the body is not signed.
    Self Sign(const MaybeText& appId, const MaybeText& secret);
    std::string CreateSign(const MaybeText& secret) const;
    std::string CreateUrl() const;

    Self Build();  ///< fixes the address
    Self UploadFile(const std::string& filePath, const std::string& paramName,
                    const std::string& contentType);  ///< in place of Build

    // Only once it is built.
    Self Header(const std::string& key, std::string value);
    Self ContentType(std::string type) { return Header("Content-Type", std::move(type)); }
    Self Auth(std::string content) { return Header("Authorization", std::move(content)); }
    Self BearerAuth(const MaybeText& token) { return token ? Auth("Bearer " + *token) : this; }
    Self KeepAlive(bool keeps);
    bool IsKeepAlive() { return Built().keepAlive; }
    Self ContentLength(std::int64_t length);  ///< what is sent is always the length of the body
    std::int64_t ContentLength() const { return m_ContentLength; }
    Self Proxy(const std::string& host, int port);
    std::string GetPostDataWithContentType();

    /// Uploads, downloads and what is not asynchronous make the caller wait. The callback still comes later.
    void DoExecute(bool isAsync);
    void DownloadFile(const std::string& filePath);  ///< a failure leaves the file as it was

    Callback<void(const std::string& body)> ResponseCallback;
    Callback<void(int code, const std::string& text)> ExceptionCallback;

private:
    using Texts = OrderedMap<std::string, std::string>;

    WebRequest& Built();
    WebRequest Prepare();
    void Report(const WebAnswer& answer) const;
    void ReportFailure(const WebAnswer& answer) const;

    std::string m_Host, m_Path, m_Method;
    int m_Timeout = HttpGlobalConfig::Timeout;
    bool m_IsPrinted = true, m_IsUpload = false;
    std::int64_t m_ContentLength = -1;
    Texts m_Query, m_Form;
    Argument m_Json;
    std::optional<WebRequest> m_Request;
};

}  // namespace halcyon::pelican
