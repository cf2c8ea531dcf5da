/*
 * Runs web requests as coroutines that look at their transfer once a frame. The public methods
 * differ only in the request they build and in the Job they fill: how time is limited, whether
 * failures are logged and what the caller is told. Start launches the transfer, and Await polls
 * it, reports progress, records the last error and ends with the callback.
 */
#include "net/http/XHttpLoader.h"

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

/// A request on its way, and whom to tell.
struct XHttpLoader::Job {
    std::string address;
    bool showLog = true;
    // WholeTime limits the request from its start, Silence limits the gap between arriving bytes,
    // and Nothing never gives up.
    enum { WholeTime, Silence, Nothing } timeOutCounts = WholeTime;
    ProgressCallback onProgress;
    std::function<void(const WebAnswer& answer)> then;
};

void XHttpLoader::HttpGet(const std::string& address, const TextCallback& then) {
    HttpPost(address, then, nullptr, true);
}

void XHttpLoader::HttpPost(const std::string& address, const TextCallback& then, const Ptr<HttpForm>& form,
                           bool showLog) {
    // The form decides the method: without one this is a GET, which is how HttpGet uses it.
    Start(form ? WebRequest::PostForm(address, form->fields) : WebRequest::Get(address),
          {.showLog = showLog,
           .then = [then](const WebAnswer& answer) { then(answer ? answer.body : std::string()); }});
}

void XHttpLoader::HttpGetBytes(const std::string& address, const ProgressCallback& onProgress,
                               const BytesCallback& then) {
    Start(WebRequest::Get(address), {.onProgress = onProgress, .then = [then](const WebAnswer& answer) {
                                         // A successful answer with an empty body still gives a
                                         // value, so callers can tell it from a failure.
                                         then(answer ? std::optional(Bytes{answer.body}) : std::nullopt);
                                     }});
}

void XHttpLoader::Fetch(WebRequest request, const ProgressCallback& onProgress, const AnswerCallback& then) {
    Start(std::move(request), {.timeOutCounts = Job::Silence, .onProgress = onProgress, .then = then});
}

void XHttpLoader::HttpRequest(const Ptr<PreparedRequest>& request, const TextCallback& then, bool showLog) {
    // Passes the body on without testing the answer, so the text of an error page reaches the
    // script.
    Send(
        request->content, [then](const WebAnswer& answer) { then(answer.body); }, showLog);
}

void XHttpLoader::Send(WebRequest request, const AnswerCallback& then, bool showLog) {
    Start(std::move(request), {.showLog = showLog, .timeOutCounts = Job::Nothing, .then = then});
}

void XHttpLoader::Start(WebRequest request, Job job) {
    // Taken before the request is moved away in the next statement; the log lines need it later.
    job.address = request.address;
    StartRoutine(Await(m_Client.Start(std::move(request)), std::move(job)));
}

Routine XHttpLoader::Await(std::unique_ptr<WebTransfer> transfer, Job job) {
    double since = Clock::Time();
    std::int64_t received = 0;
    do {
        // An exception from the progress callback is logged and must not end the routine, or the
        // final callback would never come.
        XLogger::Guard([&] { job.onProgress(transfer->Progress()); });
        // With a limit of 10 seconds, bytes that arrive at second 9 move the end from second 10 to
        // second 19.
        if (job.timeOutCounts == Job::Silence && transfer->ReceivedBytes() > received) {
            received = transfer->ReceivedBytes();
            since = Clock::Time();
        }
        if (job.timeOutCounts != Job::Nothing && Clock::Time() - since > HttpTimeOut) {
            const WebAnswer silence{.failure = WebFailure::TimeOut, .error = "Client Time Out"};
            Fail(job, silence.error, ": TimeOut ");
            job.then(silence);
            co_return;
        }
        // The wait stands before the test of IsDone, so even a transfer that is done at once is
        // answered in a later frame.
        co_await Wait::NextFrame();
    } while (!transfer->IsDone());

    const WebAnswer& answer = transfer->Answer();
    if (answer)
        XFacade::SetLastHttpError({});
    else
        Fail(job, answer.error,
             ":" + answer.error + (job.timeOutCounts != Job::Nothing ? "" : ":" + answer.body));
    // Called after the last error is set or cleared, so the callback can already ask for it. The
    // answer belongs to the transfer, which this coroutine keeps alive during the call.
    job.then(answer);
}

void XHttpLoader::Fail(const Job& job, const std::string& error, const std::string& line) {
    XFacade::SetLastHttpError(error);
    // The last error is kept even for requests that log nothing.
    if (job.showLog) XLogger::LogError(job.address + line);
}

HALCYON_DESCRIBE(XHttpLoader) {
    DescribeSingleton(type)
        .Method("HttpGet", &XHttpLoader::HttpGet)
        .Method("HttpPost", &XHttpLoader::HttpPost)
        .Method("HttpGetBytes", &XHttpLoader::HttpGetBytes)
        .Method("HttpRequest", &XHttpLoader::HttpRequest)
        .Method("GetLastError", &XHttpLoader::GetLastError)
        .Property("mLastError", &XHttpLoader::GetLastError)
        .Property("HttpTimeOut", &XHttpLoader::HttpTimeOut);
}

}  // namespace halcyon
