/*
 * Declares the static calls through which scripts start web requests. The simple calls take an
 * address, with a form or table of fields for a post; for more control, a PreparedRequest is made
 * first, given its headers and then handed to HttpRequest. The declarations hold no state of their
 * own, and the last error is read from the XHttpLoader singleton.
 */
#pragma once

#include "net/http/XHttpLoader.h"

namespace halcyon {

class ScriptTable;

/// Web requests for scripts. What they do stands in XHttpLoader.h.
class FacadeHttp {
    HALCYON_PLAIN(FacadeHttp)
    using TextCallback = XHttpLoader::TextCallback;

    static void HttpGet(const std::string& address, const TextCallback& then);
    static void HttpPost(const std::string& address, const TextCallback& then, const Ptr<HttpForm>& form);
    static void HttpPostNoLog(const std::string& address, const TextCallback& then,
                              const Ptr<HttpForm>& form);
    /// A field for each entry of the table.
    static void HttpPostByParam(const std::string& address, const TextCallback& then,
                                const Ptr<ScriptTable>& fields);
    static void HttpRequest(const Ptr<PreparedRequest>& request, const TextCallback& then, bool showLog);

    static Ptr<PreparedRequest> GetHttpGetRequest(const std::string& address);
    static Ptr<PreparedRequest> GetHttpPostRequest(const std::string& address);
    static Ptr<PreparedRequest> GetHttpPostRequest(const std::string& address, const std::string& json);
    static void SetRequestHeader(const Ptr<PreparedRequest>& request, const std::string& name,
                                 const std::string& value);

    // One text serves all requests, so read it inside the callback: the next request to end
    // replaces it.
    static const std::string& GetLastHttpError() { return XHttpLoader::GetInstance()->GetLastError(); }
};

}  // namespace halcyon
