#pragma once

#include "engine/platform/WebClient.h"
#include "engine/scene/Routine.h"
#include "framework/modules/XSingletonBehavior.h"
#include "framework/time/TimeFacade.h"
#include "net/http/PreparedRequest.h"

namespace halcyon {

/// Web requests of the game, apart from those of the account service. Each ends with one call of its
/// callback, in a later frame. Text and bytes that take too long are given up; the time-out counts from the
/// start, on scaled time.
class XHttpLoader final : public XSingletonBehavior<XHttpLoader> {
    HALCYON_CLASS(XHttpLoader, Component)
public:
    using TextCallback = Callback<void(const std::string& text)>;
    using BytesCallback = Callback<void(const std::optional<Bytes>& bytes)>;
    using ProgressCallback = Callback<void(float fraction)>;

    static inline float HttpTimeOut = 10;

    // Failures give the empty text, or no bytes. `showLog` is about their lines in the log.
    void HttpGet(const std::string& address, const TextCallback& then);
    void HttpPost(const std::string& address, const TextCallback& then, const Ptr<HttpForm>& form,
                  bool showLog);
    /// An answer of more than `mostBytes` is a failure, unless they are below 0.
    void HttpGetBytes(const std::string& address, const ProgressCallback& onProgress,
                      const BytesCallback& then, std::int64_t mostBytes = -1);
    /// Waits as long as it takes, and answers all there is to know.
    void Send(WebRequest request, const Callback<void(const WebAnswer& answer)>& then, bool showLog);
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
