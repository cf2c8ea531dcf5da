#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

#include "engine/core/Digest.h"
#include "engine/platform/Files.h"
#include "engine/platform/WebBody.h"
#include "engine/platform/WebClient.h"

struct curl_slist;

namespace halcyon {

/// Wakes a client's worker, as long as there is one.
struct WebWaker {
    std::mutex mutex;
    void* transfers = nullptr;  // the library's
    void Wake();
};

/// A transfer as its owner and the client's worker share it. Whoever ends it first, under the mutex, decides
/// the answer.
struct WebTransfer::State {
    State(WebRequest request, const std::string& certificateFile, std::shared_ptr<WebWaker> waker);

    bool End(WebAnswer answer);  ///< false when it has ended before
    void Finish(int code);       ///< on the worker, with the library's word on how it went

    std::shared_ptr<const std::function<void(const WebAnswer&)>> then;  ///< see MainThread::Keep
    std::shared_ptr<WebWaker> waker;
    const std::shared_ptr<void> curl;  ///< the library's handle

    std::mutex mutex;
    std::atomic<bool> isDone = false;
    std::atomic<std::int64_t> received = 0, expected = 0;
    WebAnswer answer;  // complete once isDone

private:
    static std::size_t OnHeader(char* data, std::size_t, std::size_t size, State* state);
    static std::size_t OnBody(char* data, std::size_t, std::size_t size, State* state);
    static std::size_t OnSend(char* buffer, std::size_t, std::size_t room, State* state);
    static int OnRestart(State* state, std::int64_t offset, int origin);
    bool IsRefused() const { return m_Coming.status >= 400 || m_Coming.status == 304; }

    void CheckDigest();

    const std::string m_SaveTo, m_Md5;
    const std::int64_t m_MostBytes;
    const bool m_IsEncrypted, m_SavesEmptyBody;
    std::optional<Digest> m_Digest;  // for requests that name one
    WebBody m_Body;
    std::shared_ptr<curl_slist> m_Headers;
    std::array<char, 256> m_Error{};
    std::string m_OwnError;  // of our side: a full disk, a changed file
    WebAnswer m_Coming;
    std::optional<FileWriter> m_File;
};

}  // namespace halcyon
