/*
 * Judges addresses with curl's own parser and puts together the bodies of POST requests. PostForm
 * and PostMultipart both build on Post, the first with a single text, the second with a list of
 * texts and files that are sent one after the other.
 */
#include "engine/platform/WebRequest.h"

#include <charconv>
#include <chrono>
#include <curl/curl.h>
#include <filesystem>
#include <memory>

#include "engine/core/Encoding.h"
#include "engine/core/Text.h"

namespace halcyon {

namespace {

using Parts = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

/// As the transfer will read the address. Null when it cannot.
Parts Parse(const std::string& address, unsigned flags) {
    Parts parts(curl_url(), &curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, address.c_str(), flags) != CURLUE_OK) parts.reset();
    return parts;
}

}  // namespace

bool IsAddress(const std::string& text) {
    // The flag lets in schemes that curl cannot transfer, so this checks the form alone.
    return Parse(text, CURLU_NON_SUPPORT_SCHEME) != nullptr;
}

bool IsOpenToOthers(const std::string& address) {
    const Parts parts = Parse(address, CURLU_GUESS_SCHEME);
    if (!parts) return false;  // nothing comes from there
    const auto get = [&](CURLUPart part) {
        char* text = nullptr;
        curl_url_get(parts.get(), part, &text, 0);
        const std::string copy = text ? text : "";
        curl_free(text);
        return copy;
    };
    const std::string host = get(CURLUPART_HOST);
    return get(CURLUPART_SCHEME) != "https" && host != "127.0.0.1" && host != "localhost" && host != "[::1]";
}

WebRequest WebRequest::Post(std::string address, std::string body, std::string contentType) {
    WebRequest request{.address = std::move(address), .method = "POST", .body = {{.text = std::move(body)}}};
    if (!contentType.empty()) request.headers.emplace_back("Content-Type", std::move(contentType));
    return request;
}

WebRequest WebRequest::PostForm(std::string address, const Fields& fields) {
    std::string body;
    for (const auto& [name, value] : fields) {
        if (!body.empty()) body += '&';
        body += EncodeForm(name) + "=" + EncodeForm(value);
    }
    return Post(std::move(address), std::move(body), "application/x-www-form-urlencoded");
}

/// For names inside quotation marks, as browsers write them.
static std::string EncodeName(std::string name) {
    // A quotation mark or a line break would otherwise end the name and start header text of its
    // own.
    name = Text::Replace(name, "\"", "%22");
    name = Text::Replace(name, "\r", "%0D");
    return Text::Replace(name, "\n", "%0A");
}

/// Of the time in tenths of microseconds since the year 1.
static std::string MakeBoundary() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr Ticks kBefore1970 = std::chrono::days(719'162);
    const auto now = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    // Enough for a positive 64-bit number in base 16. to_chars adds no end mark, hence the pointer
    // to the end.
    char digits[16];
    char* const end = std::to_chars(digits, std::end(digits), (kBefore1970 + now).count(), 16).ptr;
    return "-------" + std::string(digits, end);
}

WebRequest WebRequest::PostMultipart(std::string address, const std::vector<Part>& parts) {
    const std::string boundary = MakeBoundary();
    WebRequest request = Post(std::move(address), {}, "multipart/form-data; boundary=" + boundary);
    for (const Part& part : parts) {
        // The line break in front belongs to the delimiter, so it closes the bytes of the part
        // before, file or text.
        std::string head = "\r\n--" + boundary + "\r\nContent-Disposition: form-data; name=\"" +
                           EncodeName(part.name) + "\"";
        if (!part.file.empty())
            head += "; filename=\"" + EncodeName(std::filesystem::path(part.file).filename()) + "\"";
        if (!part.contentType.empty()) head += "\r\nContent-Type: " + part.contentType;
        // Text and file go out as separate pieces. For a file part the text should stay empty,
        // since it would land in front of the file's bytes.
        request.body.push_back({.text = head + "\r\n\r\n" + part.text});
        if (!part.file.empty()) request.body.push_back({.file = part.file});
    }
    request.body.push_back({.text = "\r\n--" + boundary + "--"});
    return request;
}

}  // namespace halcyon
