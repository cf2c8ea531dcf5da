/*
 * Offers short static calls for web requests and passes them on to the shared XHttpLoader. A
 * request either goes out directly through the get and post functions, or is prepared first, given
 * headers with SetRequestHeader and then sent with HttpRequest. The answer reaches the caller
 * through the callback, not through a return value.
 */
#include "net/http/FacadeHttp.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void FacadeHttp::HttpGet(const std::string& address, const TextCallback& then) {
    XHttpLoader::GetInstance()->HttpGet(address, then);
}
void FacadeHttp::HttpPost(const std::string& address, const TextCallback& then, const Ptr<HttpForm>& form) {
    XHttpLoader::GetInstance()->HttpPost(address, then, form, true);
}
void FacadeHttp::HttpPostNoLog(const std::string& address, const TextCallback& then,
                               const Ptr<HttpForm>& form) {
    // Differs from HttpPost only in this last flag, so a change to one usually belongs in the
    // other.
    XHttpLoader::GetInstance()->HttpPost(address, then, form, false);
}
void FacadeHttp::HttpPostByParam(const std::string& address, const TextCallback& then,
                                 const Ptr<ScriptTable>& fields) {
    const auto form = Make<HttpForm>();
    // Names are turned into text, so a numeric key such as 1 becomes the field "1"; values are
    // handed to the form as they are. The table is used without a check and must exist.
    fields->ForEach([&](const Value& name, const Value& value) { form->AddField(name.ToString(), value); });
    HttpPost(address, then, form);
}
void FacadeHttp::HttpRequest(const Ptr<PreparedRequest>& request, const TextCallback& then, bool showLog) {
    XHttpLoader::GetInstance()->HttpRequest(request, then, showLog);
}

// Only prepares the request; nothing is sent until it is given to HttpRequest.
Ptr<PreparedRequest> FacadeHttp::GetHttpGetRequest(const std::string& address) {
    return Make<PreparedRequest>(WebRequest::Get(address));
}
Ptr<PreparedRequest> FacadeHttp::GetHttpPostRequest(const std::string& address) {
    return Make<PreparedRequest>(WebRequest::Post(address, {}, {}));
}
Ptr<PreparedRequest> FacadeHttp::GetHttpPostRequest(const std::string& address, const std::string& json) {
    return Make<PreparedRequest>(WebRequest::Post(address, json, "application/json"));
}

void FacadeHttp::SetRequestHeader(const Ptr<PreparedRequest>& request, const std::string& name,
                                  const std::string& value) {
    WebRequest::Fields& headers = request->content.headers;
    // Header names are case-insensitive in HTTP, so every spelling of the name goes before the new
    // one is added. Setting "ACCEPT" on a request with "Accept" and "accept" leaves a single
    // entry, spelled "ACCEPT", at the end.
    std::erase_if(headers, [&](const auto& header) { return Text::EqualIgnoringCase(header.first, name); });
    headers.emplace_back(name, value);
}

// The two GetHttpPostRequest functions share one name here, so each needs its parameter types
// spelled out to pick its address.
HALCYON_DESCRIBE(FacadeHttp) {
    type.Method("HttpGet", &FacadeHttp::HttpGet)
        .Method("HttpPost", &FacadeHttp::HttpPost)
        .Method("HttpPostNoLog", &FacadeHttp::HttpPostNoLog)
        .Method("HttpPostByParam", &FacadeHttp::HttpPostByParam)
        .Method("HttpRequest", &FacadeHttp::HttpRequest)
        .Method("GetHttpGetRequest", &FacadeHttp::GetHttpGetRequest)
        .Method("GetHttpPostRequest", Overload<const std::string&>(&FacadeHttp::GetHttpPostRequest))
        .Method("GetHttpPostRequest",
                Overload<const std::string&, const std::string&>(&FacadeHttp::GetHttpPostRequest))
        .Method("SetRequestHeader", &FacadeHttp::SetRequestHeader)
        .Method("GetLastHttpError", &FacadeHttp::GetLastHttpError);
}

}  // namespace halcyon
