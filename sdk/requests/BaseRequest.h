#pragma once

#include <functional>

#include "engine/core/JsonShape.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon::pelican {

class HttpRequest;

/// Where a request goes and what it takes along, in the order of sending. What is null is left out.
struct Endpoint {
    struct Parameter {
        template <class T>
        Parameter(const char* name, const T& value) : name(name), value(value) {}
        template <class T>
        Parameter(const char* name, const std::optional<T>& value)
            : name(name), value(value ? Json(*value) : Json()) {}
        const char* name;
        Json value;
    };

    const char* method = "GET";
    std::string path;
    std::vector<Parameter> query, json, form;
    bool isSigned = true;
};

/// A question to the account service. Fill its fields, set the callbacks that matter, Execute: one of the
/// three follows, on the main thread. It lives until then.
class BaseRequest : public Counted {
    HALCYON_CLASS(BaseRequest, Counted)
public:
    static constexpr int kUnreadable = -1;  ///< the answer, or the success callback has failed
    static constexpr int kNotSent = 999;

    void Execute(bool isAsync = true);
    void DownloadFile(
        const MaybeText& filePath);  ///< in place of Execute: the answer's body becomes the file

    /// The answer's data as a text, and in the shape of the result. Both are absent when there was none.
    halcyon::Callback<void(const MaybeText& data, const Json& result)> SuccessCallback;
    halcyon::Callback<void(int code)> ErrorCodeCallback;  ///< the service's code, or one of the two above
    halcyon::Callback<void(int code, const std::string& text)>
        ExCallback;        ///< a WebFailure, a status or an ErrorId
    std::string errorMsg;  ///< of the last failure, for the player

    // The steps of an execution.
    virtual Ptr<HttpRequest> PackageRequest();
    void ParseResult(const std::string& body);
    void Callback(const MaybeText& data);
    void DownloadFinish(const std::string& json);
    void ExecuteResultOfErrorCode(int code) { ErrorCodeCallback(code); }
    void ExecuteResultOfException(int code, const std::string& text);
    virtual void subClassSuccessOverridMethod(Json& result) {}  ///< sees the result before the caller

    static inline bool LogModeIsDebug = false;  ///< the log upload writes its request and answer

protected:
    virtual Endpoint GetEndpoint() const = 0;
    /// The result of that data, which it may replace by the part that matters. Without a result of its own a
    /// request ignores its data.
    virtual Json ReadResult(std::string& data) const { return Json::EmptyObject(); }

private:
    bool RefuseAtOnce(bool isRefused, int code, const char* text);
    void Send(void (BaseRequest::*onAnswer)(const std::string&),
              const std::function<void(HttpRequest&)>& send);
};

/// A request whose data has a shape.
template <const JsonShape& shape>
class RequestFor : public BaseRequest {
protected:
    Json ReadResult(std::string& data) const override { return shape.Convert(ParseDiscreetly(data)); }
};

/// In the body of a request's class; leaves the access `public`.
#define HALCYON_REQUEST(Class)             \
    HALCYON_CLASS(Class, BaseRequest)      \
    Endpoint GetEndpoint() const override; \
                                           \
public:

}  // namespace halcyon::pelican
