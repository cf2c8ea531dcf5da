#pragma once

#include <functional>

#include "engine/core/JsonShape.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/ListedFields.h"
#include "sdk/base/Attributes.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon::pelican {

class HttpRequest;

/// Where a request goes, what it takes along, in the order of sending, and what comes back. What is null is
/// left out.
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
    std::optional<JsonShape> result;  ///< of the answer's data, which does not matter without one
};

/// A question to the account service. Fill its fields, set the callbacks that matter, Execute: one of the
/// three follows, on the main thread. It lives until then.
///
///     class KvUserRequest final : public BaseRequest {
///         HALCYON_REQUEST(KvUserRequest, BaseRequest)
///         PARAMETER(MaybeText, Keyword);                    // to scripts too
///     };
///     HALCYON_ENDPOINT(KvUserRequest) {                     // in a .cpp
///         return {.path = "/account/client-kv/user_kv", .query = {{"keyword", Keyword}}};
///     }
class BaseRequest : public Counted {
    HALCYON_CLASS(BaseRequest, Counted)
public:
    static constexpr int kUnreadable = -1;  ///< the answer, or the success callback has failed
    static constexpr int kNotSent = 999;

    void Execute(bool isAsync = true);
    void DownloadFile(const MaybeText& filePath);  ///< in place of Execute: the answer becomes the file

    /// The answer's data as a text, and in the shape of the result. Both are absent when there was none.
    halcyon::Callback<void(const MaybeText& data, const Json& result)> SuccessCallback;
    halcyon::Callback<void(int code)> ErrorCodeCallback;  ///< the service's code, or one of the two above
    /// The code is a WebFailure, a status or an ErrorId.
    halcyon::Callback<void(int code, const std::string& text)> ExCallback;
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
    /// The result of that data, which it may replace by the part that matters.
    virtual Json ReadResult(std::string& data) const;

    /// Gives scripts the parameters of a request's class.
    template <class Request>
    static ClassBuilder<Request>& DescribeParameters(ClassBuilder<Request>& type) {
        Request::ListFields([&](auto parameter, const char* name) { type.Property(name, parameter); });
        return type;
    }

private:
    bool RefuseAtOnce(bool isRefused, int code, const char* text);
    void Send(void (BaseRequest::*onAnswer)(const std::string&),
              const std::function<void(HttpRequest&)>& send);
};

}  // namespace halcyon::pelican

/// In the body of a request's class; leaves the access `public`.
#define HALCYON_REQUEST(Class, Base)       \
    HALCYON_CLASS(Class, Base)             \
    Endpoint GetEndpoint() const override; \
                                           \
public:                                    \
    HALCYON_LISTS_FIELDS(Class)

/// A field of a request; its first value may follow.
#define PARAMETER(Type, name, ...) HALCYON_LISTED(name) Type name = Type(__VA_ARGS__)

/// Opens the endpoint of a request that scripts can make.
#define HALCYON_ENDPOINT(Class)                   \
    HALCYON_DESCRIBE(Class) {                     \
        DescribeParameters(type).Constructor<>(); \
    }                                             \
    Endpoint Class::GetEndpoint() const
