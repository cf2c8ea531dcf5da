#pragma once

#include "engine/platform/WebClient.h"
#include "engine/scene/Routine.h"
#include "framework/modules/XSingletonBehavior.h"
#include "framework/time/TimeFacade.h"
#include "net/http/PreparedRequest.h"

namespace halcyon {

/// Web requests of the game, apart from those of the account service. Each ends with one call of its
/// callback, in a later frame.
class XHttpLoader final : public XSingletonBehavior<XHttpLoader> {
    HALCYON_CLASS(XHttpLoader, Component)
public:
    using TextCallback = Callback<void(const std::string& text)>;
    using BytesCallback = Callback<void(const std::optional<Bytes>& bytes)>;
    using AnswerCallback = Callback<void(const WebAnswer& answer)>;
    using ProgressCallback = Callback<void(float fraction)>;

    static inline float HttpTimeOut = 10;  ///< seconds of scaled time

    // Given up when they are not all there in that time. Failures give the empty text, or no bytes. `showLog`
    // is about their lines in the log.
    void HttpGet(const std::string& address, const TextCallback& then);
    void HttpPost(const std::string& address, const TextCallback& then, const Ptr<HttpForm>& form,
                  bool showLog);
    void HttpGetBytes(const std::string& address, const ProgressCallback& onProgress,
                      const BytesCallback& then);
    /// Answers all there is to know. It may take longer, unless nothing more comes for that time.
    void Fetch(WebRequest request, const ProgressCallback& onProgress, const AnswerCallback& then);
    /// Waits as long as it takes.
    void Send(WebRequest request, const AnswerCallback& then, bool showLog);
    /// Its text only, also that of a failure.
    void HttpRequest(const Ptr<PreparedRequest>& request, const TextCallback& then, bool showLog);

    /// Of the request that has ended last; empty after a success.
    const std::string& GetLastError() const { return XFacade::GetLastHttpError(); }

private:
    struct Job;
    void Start(WebRequest request, Job job);
    Routine Await(std::unique_ptr<WebTransfer> transfer, Job job);
    void Fail(const Job& job, const std::string& error, const std::string& line);

    WebClient m_Client{0};
};

}  // namespace halcyon
