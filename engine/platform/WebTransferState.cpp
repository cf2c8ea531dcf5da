/*
 * Carries one request through curl, from its options to its final answer. The constructor sets up
 * the easy handle and the callbacks; while the worker drives the transfer, OnHeader and OnBody
 * gather the coming answer in m_Coming, and OnSend feeds the body. Finish then turns curl's result
 * into a WebAnswer and hands it to End, which publishes it under the lock. Abort calls End from
 * outside the worker, so the first call settles the answer and a later one is ignored.
 */
#include "engine/platform/WebTransferState.h"

#include <algorithm>
#include <curl/curl.h>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/platform/MainThread.h"

namespace halcyon {
namespace {

constexpr long kMostRedirects = 50;
constexpr std::int64_t kMostInMemory = 64 << 20;

WebFailure FailureOf(CURLcode code) {
    switch (code) {
        case CURLE_OK:
            return WebFailure::None;
        case CURLE_COULDNT_RESOLVE_HOST:
            return WebFailure::Name;
        case CURLE_COULDNT_RESOLVE_PROXY:
            return WebFailure::ProxyName;
        case CURLE_COULDNT_CONNECT:
            return WebFailure::Connection;
        case CURLE_RECV_ERROR:
            return WebFailure::Receive;
        case CURLE_SEND_ERROR:
            return WebFailure::Send;
        case CURLE_TOO_MANY_REDIRECTS:
            return WebFailure::Status;
        case CURLE_PARTIAL_FILE:
        case CURLE_GOT_NOTHING:
            return WebFailure::ClosedEarly;
        case CURLE_PEER_FAILED_VERIFICATION:
            return WebFailure::Certificate;
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_SSL_CIPHER:
        case CURLE_USE_SSL_FAILED:
            return WebFailure::Tls;
        case CURLE_WEIRD_SERVER_REPLY:
        case CURLE_UNSUPPORTED_PROTOCOL:
            return WebFailure::InvalidAnswer;
        case CURLE_OPERATION_TIMEDOUT:
            return WebFailure::TimeOut;
        default:
            return WebFailure::Other;
    }
}

}  // namespace

void WebWaker::Wake() {
    // The worker sets transfers to null under this lock before it frees the handle, so the handle
    // stays valid during the call.
    const std::lock_guard lock(mutex);
    if (transfers) curl_multi_wakeup(transfers);
}

WebTransfer::State::State(WebRequest request, const std::string& certificateFile,
                          std::shared_ptr<WebWaker> waker)
    : waker(std::move(waker)),
      curl(curl_easy_init(), curl_easy_cleanup),
      m_SaveTo(std::move(request.saveTo)),
      m_Md5(std::move(request.md5)),
      m_MostBytes(request.mostBytes),
      m_IsEncrypted(Text::ToLower(request.address).starts_with("https:")),
      m_SavesEmptyBody(request.savesEmptyBody),
      m_Body(std::move(request.body)) {
    if (!m_Md5.empty()) m_Digest.emplace(DigestKind::Md5);
    // curl copies the option strings, so the request may go after this. It keeps bare pointers to
    // the header list, the error buffer and this object, so those live as members and the State
    // must stay where it is.
    const auto set = [this](CURLoption option, auto value) {
        if (curl_easy_setopt(curl.get(), option, value) != CURLE_OK)
            throw Error("The web library refuses an option");
    };
    set(CURLOPT_PRIVATE, this);
    static_assert(sizeof m_Error >= CURL_ERROR_SIZE);
    set(CURLOPT_ERRORBUFFER, m_Error.data());
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // never wait for a name look-up

    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, m_IsEncrypted ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, kMostRedirects);
    set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});  // later versions have no reason phrases
    if (!certificateFile.empty()) set(CURLOPT_CAINFO, certificateFile.c_str());
    if (!request.proxy.empty()) set(CURLOPT_PROXY, request.proxy.c_str());
    if (!request.userAgent.empty()) set(CURLOPT_USERAGENT, request.userAgent.c_str());
    if (request.timeoutMilliseconds > 0) set(CURLOPT_TIMEOUT_MS, long{request.timeoutMilliseconds});
    if (!request.keepAlive) set(CURLOPT_FORBID_REUSE, 1L);

    const auto addHeader = [this](const std::string& line) {
        // A line break in a name or value would add headers of its own.
        if (line.find_first_of("\r\n") != std::string::npos) throw Error("A web header spans lines: " + line);
        // Appending gives back the head of the list, which stays the same after the first line, so
        // it is owned once.
        curl_slist* const headers = curl_slist_append(m_Headers.get(), line.c_str());
        if (!m_Headers) m_Headers.reset(headers, curl_slist_free_all);
    };
    // For curl "Name;" sends a header with no value, while "Name:" would remove it.
    for (const auto& [name, value] : request.headers)
        addHeader(name + (value.empty() ? ";" : ": " + value));
    addHeader(request.keepAlive ? "Connection: keep-alive" : "Connection: close");
    const auto isContentType = [](const auto& header) {
        return Text::EqualIgnoringCase(header.first, "Content-Type");
    };
    // Else a POST claims to be a form.
    if (std::ranges::none_of(request.headers, isContentType)) addHeader("Content-Type:");
    addHeader("Expect:");  // don't ask before sending a large body
    set(CURLOPT_HTTPHEADER, m_Headers.get());

    // A GET sends no body, even if the request has one. Other methods go through curl's POST; for
    // a PUT, just the name in the request line changes.
    if (request.method != "GET") {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t{m_Body.Size()});
        if (request.method != "POST") set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    set(CURLOPT_READFUNCTION, &OnSend);
    set(CURLOPT_READDATA, this);
    set(CURLOPT_SEEKFUNCTION, &OnRestart);
    set(CURLOPT_SEEKDATA, this);
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, this);
}

/// Every answer begins with its status line: "HTTP/1.1 404 Not Found".
std::size_t WebTransfer::State::OnHeader(char* data, std::size_t, std::size_t size, State* state) {
    const std::string_view line = Text::Trim({data, size});
    if (!line.starts_with("HTTP/")) return size;
    const auto parts = Text::Split(line, " ");
    // After a redirect a new answer begins, so what the earlier one left is cleared.
    state->m_Coming = {};
    if (parts.size() > 1) state->m_Coming.status = Text::TryParse<int>(parts[1]).value_or(0);
    // In "HTTP/1.1 404 Not Found" parts[2] is "Not"; the reason runs from there to the end of the
    // line, spaces included.
    if (parts.size() > 2) state->m_Coming.reason = line.substr(parts[2].data() - line.data());
    return size;
}

std::size_t WebTransfer::State::OnBody(char* data, std::size_t, std::size_t size, State* state) {
    curl_off_t expected = 0;
    curl_easy_getinfo(state->curl.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    state->expected = expected;
    state->received += std::int64_t(size);
    const bool isRefused = state->IsRefused();
    // The body of a refused answer goes to memory, so an error page does not touch the file.
    const bool isKeptInMemory = state->m_SaveTo.empty() || isRefused;
    // With mostBytes at -1, a body in memory may have 67108864 bytes and a file has no limit; with
    // 100, both end at 100.
    const std::int64_t most = state->m_MostBytes < 0 && isKeptInMemory ? kMostInMemory : state->m_MostBytes;
    if (most >= 0 && state->received > most) {
        // For a refused answer no error is noted, so Finish reports its status and keeps the body
        // gathered so far.
        if (!isRefused) state->m_OwnError = "The answer is longer than expected";
        return 0;  // ends the transfer
    }
    if (!isRefused && state->m_Digest) state->m_Digest->Add({data, size});
    if (isKeptInMemory) {
        state->m_Coming.body.append(data, size);
        return size;
    }
    try {
        if (!state->m_File) state->m_File.emplace(state->m_SaveTo);
        state->m_File->Add({data, size});
        return size;
    } catch (const Error& error) {
        state->m_OwnError = error.Message();
        return 0;
    }
}

std::size_t WebTransfer::State::OnSend(char* buffer, std::size_t, std::size_t room, State* state) {
    try {
        return state->m_Body.Read(buffer, room);
    } catch (const Error& error) {
        // Kept for Finish, as an exception must not pass through curl's C code.
        state->m_OwnError = error.Message();
        return CURL_READFUNC_ABORT;
    }
}

int WebTransfer::State::OnRestart(State* state, std::int64_t offset, int) {
    // Sending again, as after some redirects, starts from the first byte; other positions are not
    // supported.
    if (offset != 0) return CURL_SEEKFUNC_CANTSEEK;
    state->m_Body.Restart();
    return CURL_SEEKFUNC_OK;
}

void WebTransfer::State::Finish(int result) {
    const auto code = CURLcode(result);
    m_Coming.failure = FailureOf(code);
    // Our own error goes first, since curl's code would merely say that a callback stopped the
    // transfer. CURLE_WRITE_ERROR without such an error comes from a refused answer that grew too
    // long, so it falls through to the status.
    if (!m_OwnError.empty())
        m_Coming.failure = WebFailure::Other, m_Coming.error = m_OwnError, m_Coming.isOwnFault = true;
    else if (m_IsEncrypted && code == CURLE_UNSUPPORTED_PROTOCOL && m_Coming.status / 100 == 3)
        m_Coming.failure = WebFailure::Status, m_Coming.error = "The redirect leads away from https";
    else if (code != CURLE_OK && code != CURLE_WRITE_ERROR)
        m_Coming.error = m_Error[0] ? m_Error.data() : curl_easy_strerror(code);
    else if (IsRefused())
        m_Coming.failure = WebFailure::Status,
        m_Coming.error = Text::From(m_Coming.status) + " " + m_Coming.reason;
    else
        CheckDigest();
    if (!m_Coming) m_File.reset();  // nothing is left of it when the owner hears of the failure
    // End returns false when the request was aborted first, and its callback is then not called.
    if (!End(std::move(m_Coming)) || !then) return;
    MainThread::Post([then = std::move(then), answer = answer] { (*then)(answer); });
}

void WebTransfer::State::CheckDigest() {
    if (!m_Digest) return;
    const std::string found = m_Digest->Finish();
    if (found == m_Md5) return;
    m_Coming.failure = WebFailure::Digest;
    m_Coming.error = "The digest is " + found + " in place of " + m_Md5;
}

bool WebTransfer::State::End(WebAnswer ending) {
    // Held while the file is finished too, so an Abort at that moment waits and then finds the
    // request done.
    const std::lock_guard lock(mutex);
    if (isDone) return false;
    // The file is finished for a success alone. If no body came, m_File is empty, and
    // m_SavesEmptyBody decides whether an empty file is made.
    if (ending && !m_SaveTo.empty() && (m_File || m_SavesEmptyBody)) {
        try {
            if (!m_File) m_File.emplace(m_SaveTo);  // an empty answer
            m_File->Finish();
        } catch (const Error& error) {
            ending.failure = WebFailure::Other, ending.error = error.Message(), ending.isOwnFault = true;
        }
    }
    // Comes before isDone, which lets Answer read it without the lock.
    answer = std::move(ending);
    isDone = true;
    isDone.notify_all();
    return true;
}

}  // namespace halcyon
