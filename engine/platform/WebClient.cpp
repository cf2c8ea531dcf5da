/*
 * Runs web transfers on one worker thread per client. Start builds the State on the caller's
 * thread, queues it under a mutex and wakes the worker, which alone adds it to curl, drives it and
 * removes it. The State is shared between the worker and the WebTransfer, and whoever ends it
 * first, by Finish or by Abort, decides the answer. Destroying the client joins the thread, which
 * first cancels what is left; a WebTransfer may live on after that and still give its answer.
 */
#include "engine/platform/WebClient.h"

#include <algorithm>
#include <curl/curl.h>
#include <signal.h>
#include <thread>

#include "engine/core/Error.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/WebTransferState.h"

namespace halcyon {

// Read when a transfer is created, so a change by Trust reaches later requests and not those under
// way.
static std::string g_CertificateFile;

bool WebAnswer::IsConnectionLost() const {
    constexpr WebFailure others[] = {WebFailure::None, WebFailure::Status, WebFailure::InvalidAnswer,
                                     WebFailure::Other, WebFailure::Digest};
    // A failure added to WebFailure counts as a lost connection unless it is listed above.
    return std::ranges::find(others, failure) == std::end(others);
}

bool WebTransfer::IsDone() const {
    return m_State->isDone;
}
std::int64_t WebTransfer::ReceivedBytes() const {
    return m_State->received;
}

float WebTransfer::Progress() const {
    if (IsDone() && m_State->answer) return 1;
    const std::int64_t expected = m_State->expected;
    // With 50 of 200 bytes it gives 0.25. The cap covers an answer longer than announced.
    return expected > 0 ? std::min(float(double(ReceivedBytes()) / double(expected)), 1.0f) : 0;
}

const WebAnswer& WebTransfer::Answer() const {
    // The answer is written before isDone turns true and not changed after, so it is read here
    // without the lock.
    m_State->isDone.wait(false);
    return m_State->answer;
}

void WebTransfer::Abort() {
    if (m_State->End({.failure = WebFailure::Cancelled, .error = "The request was cancelled"}))
        m_State->waker->Wake();
}

/// The thread that moves the bytes of all transfers of a client.
class WebClient::Worker {
public:
    explicit Worker(int connectionsPerHost) {
        static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
        m_Transfers = curl_multi_init();
        if (isReady != CURLE_OK || !m_Transfers) throw Error("The web library cannot start");
        curl_multi_setopt(m_Transfers, CURLMOPT_MAX_HOST_CONNECTIONS, long{connectionsPerHost});
        m_Waker->transfers = m_Transfers;
        m_Thread = std::thread(&Worker::Run, this);
    }

    ~Worker() {
        m_IsEnding = true;
        m_Waker->Wake();
        m_Thread.join();
    }

    std::shared_ptr<WebTransfer::State> Start(WebRequest request,
                                              std::function<void(const WebAnswer&)> then) {
        // A missing file or a refused option throws here, in the caller's thread, before anything
        // is queued.
        auto state = std::make_shared<WebTransfer::State>(std::move(request), g_CertificateFile, m_Waker);
        if (then) state->then = MainThread::Keep(std::move(then));
        {
            const std::lock_guard lock(m_Mutex);
            m_New.push_back(state);
        }
        m_Waker->Wake();
        return state;
    }

private:
    using Transfers = std::vector<std::shared_ptr<WebTransfer::State>>;

    void Run() {
        sigset_t signals;  // a connection that breaks while we write is an error, not the end of the program
        sigemptyset(&signals);
        sigaddset(&signals, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &signals, nullptr);

        while (!m_IsEnding) {
            // New ones are taken before aborted ones are dropped, so one that was aborted in the
            // queue is gone before curl performs.
            TakeNew();
            DropAborted();
            int running = 0;
            curl_multi_perform(m_Transfers, &running);
            FinishDone();
            // Sleeps until there is traffic, a wake-up, or a second has passed. A wake-up sent
            // before the sleep begins ends it too, so none is lost.
            curl_multi_poll(m_Transfers, nullptr, 0, 1000, nullptr);
        }
        // Those still queued have to be ended as well, or a thread waiting in Answer would wait
        // for ever.
        TakeNew();
        for (const auto& state : m_Active) {
            state->End({.failure = WebFailure::Cancelled, .error = "The client has ended"});
            curl_multi_remove_handle(m_Transfers, state->curl.get());
        }
        m_Active.clear();
        {
            // A WebTransfer that outlives the client may still call Wake; the null keeps it from
            // the handle freed below.
            const std::lock_guard lock(m_Waker->mutex);
            m_Waker->transfers = nullptr;
        }
        curl_multi_cleanup(m_Transfers);
    }

    void TakeNew() {
        Transfers added;
        {
            const std::lock_guard lock(m_Mutex);
            added.swap(m_New);
        }
        for (auto& state : added) {
            curl_multi_add_handle(m_Transfers, state->curl.get());
            m_Active.push_back(std::move(state));
        }
    }

    void DropAborted() {
        std::erase_if(m_Active, [this](const auto& state) {
            if (state->isDone) curl_multi_remove_handle(m_Transfers, state->curl.get());
            return state->isDone.load();
        });
    }

    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_Transfers, &left)) {
            // Both values are read first: curl makes the message invalid once the handle is
            // removed.
            const CURL* const curl = message->easy_handle;
            const CURLcode code = message->data.result;
            const auto found =
                std::ranges::find(m_Active, curl, [](const auto& state) { return state->curl.get(); });
            const auto state = std::move(*found);
            m_Active.erase(found);
            curl_multi_remove_handle(m_Transfers, state->curl.get());
            state->Finish(code);
        }
    }

    const std::shared_ptr<WebWaker> m_Waker = std::make_shared<WebWaker>();
    CURLM* m_Transfers;
    std::atomic<bool> m_IsEnding = false;
    std::mutex m_Mutex;
    Transfers m_New;
    Transfers m_Active;  // the thread's own
    std::thread m_Thread;
};

WebClient::WebClient(int connectionsPerHost) : m_Worker(std::make_unique<Worker>(connectionsPerHost)) {}
WebClient::~WebClient() = default;

void WebClient::Trust(std::string certificateFile) {
    g_CertificateFile = std::move(certificateFile);
}

std::unique_ptr<WebTransfer> WebClient::Start(WebRequest request) {
    return std::make_unique<WebTransfer>(m_Worker->Start(std::move(request), {}));
}

void WebClient::Send(WebRequest request, std::function<void(const WebAnswer&)> then) {
    // The returned state is dropped here, and the worker's lists keep it alive until it is done.
    m_Worker->Start(std::move(request), std::move(then));
}

}  // namespace halcyon
