/*
 * Drives the web client against servers in this process and checks the answers, failures, saved
 * files and limits that a caller sees. Serve gives each path one behaviour, from an echo to a
 * connection that breaks off, and the fixture pairs such a server with a client. Ask starts a
 * transfer and blocks in Answer until it has ended; tests that abort a transfer or look at its
 * progress keep what Start returns. Failures on the way come back within the WebAnswer, while a
 * request that cannot be sent at all makes Start throw.
 */
#include <atomic>
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/WebClient.h"
#include "engine/platform/tests/FullDisk.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "sample/server/listener/LocalServer.h"
#include "sample/server/listener/Tls.h"
#include "sample/server/listener/WebCall.h"

namespace halcyon {
namespace {

/// Answers each path in its own way; "/echo" with the request itself.
void Serve(int socket) {
    // Adds the length of the body, without which the client could not tell where an answer ends on
    // a connection that stays open.
    const auto answer = [&](const std::string& status, const std::string& body,
                            const std::string& more = {}) {
        LocalServer::Send(socket, "HTTP/1.1 " + status + "\r\n" + more +
                                      "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    };
    // Serves request after request on one connection, until an empty one ends the loop.
    for (std::string request; !(request = LocalServer::ReadRequest(socket)).empty();) {
        // Takes what lies between the first space and " HTTP/". In "GET /echo HTTP/1.1" these are
        // at 3 and 9, so 9 - 3 - 1 = 5 characters from position 4 on: "/echo".
        const std::string path =
            request.substr(request.find(' ') + 1, request.find(" HTTP/") - request.find(' ') - 1);
        if (path == "/echo") answer("200 OK", request);
        if (path == "/nothing") answer("204 No Content", "");
        if (path == "/large") answer("200 OK", std::string(3'000'000, 'x'));
        if (path == "/missing") answer("404 Not Found", "no such thing");
        if (path == "/unchanged") answer("304 Not Modified", "");
        if (path == "/moved") answer("302 Found", "elsewhere", "Location: /echo\r\n");
        if (path == "/loop") answer("302 Found", "", "Location: /loop\r\n");
        if (path == "/tofile") answer("302 Found", "", "Location: file:///etc/passwd\r\n");
        if (path == "/silent") LocalServer::WaitForTheEnd(socket);
        if (path == "/garbage") return LocalServer::Send(socket, "good morning\r\n\r\n");
        if (path == "/closed") return;
        // Promises 100 bytes and sends 4, hence the 96 remaining bytes in the expected error.
        if (path == "/half")
            return LocalServer::Send(socket, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    }
}

class WebClientTest : public testing::Test {
protected:
    WebAnswer Ask(WebRequest request) { return client.Start(std::move(request))->Answer(); }
    WebAnswer Ask(const std::string& path) { return Ask(WebRequest::Get(server.Address(path))); }

    // Declared before the client and so destroyed after it: the client's connections end while the
    // server is still there.
    LocalServer server{Serve};
    WebClient client{10};
};

TEST_F(WebClientTest, Answers) {
    // A failed transfer keeps what had arrived: "/half" still has its status 200 and four bytes of
    // body, while "/closed" never got a status and has 0.
    const struct {
        std::string path;
        WebFailure failure;
        int status;
        std::string reason, body, error;
    } cases[]{
        {"/nothing", WebFailure::None, 204, "No Content", "", ""},
        {"/missing", WebFailure::Status, 404, "Not Found", "no such thing", "404 Not Found"},
        {"/unchanged", WebFailure::Status, 304, "Not Modified", "", "304 Not Modified"},
        {"/loop", WebFailure::Status, 302, "Found", "", "Maximum (50) redirects followed"},
        {"/half", WebFailure::ClosedEarly, 200, "OK", "half",
         "transfer closed with 96 bytes remaining to read"},
        {"/closed", WebFailure::ClosedEarly, 0, "", "", "Empty reply from server"},
        {"/garbage", WebFailure::InvalidAnswer, 0, "", "", "Received HTTP/0.9 when not allowed"},
    };
    for (const auto& expected : cases) {
        const WebAnswer answer = Ask(expected.path);
        EXPECT_EQ(answer.failure, expected.failure) << expected.path;
        EXPECT_EQ(answer.status, expected.status) << expected.path;
        EXPECT_EQ(answer.reason, expected.reason) << expected.path;
        EXPECT_EQ(answer.body, expected.body) << expected.path;
        EXPECT_EQ(answer.error, expected.error) << expected.path;
    }
    EXPECT_EQ(Ask("/moved").status, 200);
    // Neither a redirect nor the request's own address may lead to a local file.
    EXPECT_FALSE(Ask("/tofile"));
    EXPECT_FALSE(Ask(WebRequest::Get("file:///etc/passwd")));
}

TEST_F(WebClientTest, FailuresBeforeAnAnswer) {
    const ClosedPort closed;
    EXPECT_EQ(Ask(WebRequest::Get("http://127.0.0.1:" + std::to_string(closed.Port()))).failure,
              WebFailure::Connection);
    // The domain "invalid" is reserved and does not resolve, so the lookup fails on any network.
    EXPECT_EQ(Ask(WebRequest::Get("http://nobody.invalid/")).failure, WebFailure::Name);

    WebRequest request = WebRequest::Get(server.Address("/silent"));
    // The server never answers this path, so only the time limit can end the transfer.
    request.timeoutMilliseconds = 50;
    EXPECT_EQ(Ask(request).failure, WebFailure::TimeOut);
    // Not of this machine: practice servers exempt it from proxies.
    request = WebRequest::Get("http://nobody.invalid/");
    request.proxy = "http://nobody.invalid:80";
    // With a proxy it is the proxy's name that gets looked up, and its failure is told apart from
    // that of the host.
    EXPECT_EQ(Ask(request).failure, WebFailure::ProxyName);
    // The line break would begin a second header within the value, so Start throws and sends
    // nothing.
    request.headers = {{"X-Name", "a\r\nHost: b"}};
    EXPECT_THROW(client.Start(request), Error);
}

TEST_F(WebClientTest, SendsHeadersAndBodies) {
    WebRequest request = WebRequest::Post(server.Address("/echo"), R"({"a":1})", "application/json");
    request.headers.emplace_back("X-Role", "mage");
    request.userAgent = "Tester";
    // The body of the echo is the request as it arrived, so the checks below see the raw text.
    const std::string sent = Ask(request).body;
    EXPECT_TRUE(sent.starts_with("POST /echo HTTP/1.1\r\n")) << sent;
    EXPECT_TRUE(sent.ends_with("\r\n\r\n{\"a\":1}")) << sent;
    // Searched with a line break on both sides, so that a header has to match as a whole. The
    // length 7 is that of {"a":1}.
    for (const char* line :
         {"Content-Type: application/json", "X-Role: mage", "User-Agent: Tester", "Content-Length: 7"})
        EXPECT_NE(sent.find("\r\n" + std::string(line) + "\r\n"), std::string::npos) << line << " in\n"
                                                                                     << sent;

    const std::string form =
        Ask(WebRequest::PostForm(server.Address("/echo"), {{"level", "5"}, {"name", "a b&ü"}})).body;
    // The space becomes a plus, the ü its two UTF-8 bytes C3 and BC, and the & within the value
    // %26, since a bare one would begin another field.
    EXPECT_TRUE(form.ends_with("\r\n\r\nlevel=5&name=a+b%26%C3%BC")) << form;
}

TEST_F(WebClientTest, SendsFilesAsMultipart) {
    const TemporaryFolder folder;
    const std::string picture = folder.path + "/picture.jpg", content(200'000, 'p');
    Files::Write(picture, content);
    const std::string sent =
        Ask(WebRequest::PostMultipart(server.Address("/echo"),
                                      {{.name = "id", .text = "7"},
                                       {.name = "file", .file = picture, .contentType = "image/jpeg"}}))
            .body;
    // The client chooses the boundary, so it is read from the header: from behind the 9 characters
    // of "boundary=" to the end of that line.
    const std::string boundary = sent.substr(
        sent.find("boundary=") + 9, sent.find("\r\n", sent.find("boundary=")) - sent.find("boundary=") - 9);
    // Two dashes and the boundary begin each part, and two more dashes after the last boundary end
    // the body. The file is named without its folder.
    EXPECT_TRUE(sent.ends_with("\r\n--" + boundary +
                               "\r\nContent-Disposition: form-data; name=\"id\"\r\n\r\n7\r\n--" + boundary +
                               "\r\nContent-Disposition: form-data; name=\"file\"; "
                               "filename=\"picture.jpg\"\r\nContent-Type: image/jpeg\r\n\r\n" +
                               content + "\r\n--" + boundary + "--"));
    // A file that cannot be read shows in Start already, not as a failed answer.
    EXPECT_THROW(
        client.Start({.address = server.Address("/echo"), .method = "POST", .body = {{.file = "/no/file"}}}),
        Error);
}

TEST_F(WebClientTest, SavesToAFile) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/bundle";
    Files::Write(path, "old");
    const auto save = [&](const std::string& from) {
        return client.Start({.address = server.Address(from), .saveTo = path});
    };
    // The body of a refused answer goes to memory even though a file was asked for, so the caller
    // can read what the server says and the old file stays.
    EXPECT_EQ(save("/missing")->Answer().body, "no such thing");
    EXPECT_FALSE(save("/half")->Answer());
    EXPECT_EQ(Files::Read(path), "old");

    const auto transfer = save("/large");
    EXPECT_TRUE(transfer->Answer());
    // The content went to the file, so the body stays empty.
    EXPECT_EQ(transfer->Answer().body, "");
    EXPECT_EQ(transfer->ReceivedBytes(), 3'000'000);
    EXPECT_EQ(transfer->Progress(), 1);
    EXPECT_EQ(Files::Read(path).size(), 3'000'000u);
    // An answer without a body also counts as content: the 3,000,000 bytes give way to an empty
    // file.
    EXPECT_TRUE(save("/nothing")->Answer());
    EXPECT_EQ(Files::Read(path), "");
    // After two failures and two successes no temporary file is left.
    EXPECT_EQ(folder.CountFiles(), 1);
}

TEST_F(WebClientTest, RefusesAnotherBodyThanTheRequestNames) {
    const TemporaryFolder folder;
    const std::string large(3'000'000, 'x');
    // digestOf is the content whose MD5 the request names. The limit is inclusive: 3,000,000 bytes
    // pass with just that limit and fail with one less. With -1 the large body gets past the limit
    // and fails by its digest alone.
    const struct {
        std::string path;
        std::int64_t mostBytes;
        std::string digestOf;
        WebFailure failure;
    } cases[]{
        {"/large", 3'000'000, large, WebFailure::None},
        {"/large", 2'999'999, large, WebFailure::Other},
        {"/large", -1, "other", WebFailure::Digest},
        {"/nothing", 0, "", WebFailure::None},
        {"/nothing", 0, "other", WebFailure::Digest},
        {"/missing", 3, large, WebFailure::Status},  // the body is longer, but that is not what matters
    };
    for (const auto& expected : cases) {
        const std::string path = folder.path + "/bundle";
        const WebAnswer answer = Ask({.address = server.Address(expected.path),
                                      .saveTo = path,
                                      .mostBytes = expected.mostBytes,
                                      .md5 = Digest::Of(DigestKind::Md5, expected.digestOf)});
        EXPECT_EQ(answer.failure, expected.failure) << expected.path << ": " << answer.error;
        // The comparison counts as 1 or 0: a success leaves exactly the saved file, a failure
        // neither that nor a temporary one.
        EXPECT_EQ(folder.CountFiles(), expected.failure == WebFailure::None);
        // Gives the next case an empty folder; after a failure there is nothing to delete, which
        // is no error.
        Files::Delete(path);
    }
}

TEST_F(WebClientTest, AnEndlessAnswerDoesNotFillTheMemory) {
    const LocalServer endless([](int socket) {
        // Neither head names a length, so the client cannot refuse by the head and finds out the
        // size only while receiving.
        const std::string head = LocalServer::ReadRequest(socket).find("/lost") != std::string::npos
                                     ? "HTTP/1.1 404 Not Found\r\n\r\n"
                                     : "HTTP/1.1 200 OK\r\n\r\n";
        LocalServer::Send(socket, head);
        for (int megabyte = 0; megabyte < 70; ++megabyte)
            LocalServer::Send(socket, std::string(1 << 20, 'x'));
    });
    const TemporaryFolder folder;
    // Without a file the answer would collect in memory, so the client breaks it off with an error
    // of its own.
    EXPECT_EQ(Ask({.address = endless.Address("/")}).error, "The answer is longer than expected");
    // A refused answer is held in memory too. Of the 70 << 20 bytes sent, fewer than 65 << 20,
    // that is 68,157,440, may be kept.
    EXPECT_LT(Ask({.address = endless.Address("/lost"), .saveTo = folder.path + "/file"}).body.size(),
              65u << 20);
    // The same amount is fine for a file, since it does not pile up in memory.
    EXPECT_TRUE(Ask({.address = endless.Address("/"), .saveTo = folder.path + "/file"}));
}

TEST_F(WebClientTest, SaysWhenTheDiskIsFull) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/bundle";
    // Has to come right before the transfer, because it places links under the temporary names
    // that the next writers to this path will take.
    FillDisk(path);
    const WebAnswer answer = Ask({.address = server.Address("/large"), .saveTo = path});
    EXPECT_EQ(answer.failure, WebFailure::Other);
    EXPECT_NE(answer.error.find("Disk full"), std::string::npos) << answer.error;
}

TEST_F(WebClientTest, CanBeAbortedAtAnyTime) {
    const auto transfer = client.Start(WebRequest::Get(server.Address("/silent")));
    // Time for the request to reach the server, so that the abort meets a transfer in progress.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(transfer->IsDone());
    transfer->Abort();
    // Holds directly after Abort, without a wait for the worker: whoever ends the transfer first
    // decides the answer.
    EXPECT_TRUE(transfer->IsDone());
    EXPECT_EQ(transfer->Answer().failure, WebFailure::Cancelled);
    // Each transfer is destroyed right after its start, perhaps while bytes are arriving, and the
    // client has to cope with that.
    for (int i = 0; i < 20; ++i)
        client.Start(WebRequest::Get(server.Address("/large")));  // let go at once

    // A transfer may outlive its client. The end of the client cancels it; otherwise Answer would
    // wait for a worker that no longer exists.
    std::unique_ptr<WebTransfer> survivor;
    {
        WebClient another(1);
        survivor = another.Start(WebRequest::Get(server.Address("/silent")));
    }
    EXPECT_EQ(survivor->Answer().failure, WebFailure::Cancelled);
}

TEST_F(WebClientTest, PostsTheOutcomeToTheMainThread) {
    // Needs no lock, since the callback runs within RunPosted below, on this same thread.
    int status = 0;
    client.Send(WebRequest::Get(server.Address("/missing")),
                [&](const WebAnswer& answer) { status = answer.status; });
    for (const Stopwatch watch; status == 0 && watch.Seconds() < 60;)
        MainThread::RunPosted();
    EXPECT_EQ(status, 404);
}

TEST(WebClient, LimitsTheConnectionsPerHost) {
    std::atomic<int> open = 0, most = 0;
    const LocalServer server([&](int socket) {
        most = std::max(most.load(), ++open);
        LocalServer::ReadRequest(socket);
        // Keeps connections open long enough to overlap; otherwise the limit might never be
        // reached.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        // Counted down before the answer goes out, because the client may open its next connection
        // as soon as it has that answer.
        --open;
        // Closing after each answer makes all eight transfers need a connection of their own.
        LocalServer::Send(socket, "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
    });
    WebClient client(2);
    std::vector<std::unique_ptr<WebTransfer>> transfers;
    for (int i = 0; i < 8; ++i)
        transfers.push_back(client.Start(WebRequest::Get(server.Address("/"))));
    for (const auto& transfer : transfers)
        EXPECT_TRUE(transfer->Answer());
    // Exactly 2: the limit is used to the full and not exceeded.
    EXPECT_EQ(most, 2);
}

TEST(WebClient, ValidatesCertificates) {
    const TemporaryFolder folder;
    const TlsIdentity identity;
    const LocalServer server([&identity](int socket) {
        // A client that rejects the certificate breaks off the handshake, so there may be no
        // stream to answer on.
        if (const auto stream = identity.Accept(socket); stream && WebCall::Read(*stream))
            stream->Write("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello");
    });
    Files::Write(folder.path + "/trusted.pem", identity.Authority());
    const auto ask = [](const std::string& trusted, const std::string& address) {
        // Trust is set for the class and not for one client, so each question sets it before its
        // own client starts.
        WebClient::Trust(trusted);
        return WebClient(1).Start(WebRequest::Get(address))->Answer();
    };
    const std::string port = std::to_string(server.Port());
    EXPECT_EQ(ask("", "https://127.0.0.1:" + port).failure, WebFailure::Certificate);
    EXPECT_EQ(ask(folder.path + "/trusted.pem", "https://127.0.0.1:" + port).body, "hello");
    // Trusted, but for another host.
    EXPECT_EQ(ask(folder.path + "/trusted.pem", "https://localhost:" + port).failure,
              WebFailure::Certificate);

    // Its bytes are no TLS handshake, so the client fails before it has a certificate to judge:
    // Tls, not Certificate.
    const LocalServer plain([](int socket) { LocalServer::Send(socket, "not TLS at all, not even nearly"); });
    EXPECT_EQ(ask("", "https://localhost:" + std::to_string(plain.Port())).failure, WebFailure::Tls);
}

}  // namespace
}  // namespace halcyon
