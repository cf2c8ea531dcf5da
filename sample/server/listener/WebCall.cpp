/*
 * Takes one HTTP request off a stream and builds the head of a reply. Reading appends chunks until
 * the empty line after the head has come, splits the request line into method, path and query, and
 * then reads on until the body is as long as the head announces.
 */
#include "sample/server/listener/WebCall.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace halcyon {
namespace {

constexpr std::string_view kLineEnd = "\r\n", kHeadEnd = "\r\n\r\n";

bool ReadMore(Stream& stream, std::string& bytes) {
    char buffer[16384];
    const std::size_t count = stream.Read(buffer);
    bytes.append(buffer, count);
    return count > 0;
}

}  // namespace

std::optional<WebCall> WebCall::Read(Stream& stream) {
    WebCall call;
    while (call.head.find(kHeadEnd) == std::string::npos)
        if (!ReadMore(stream, call.head)) return {};
    const std::size_t headSize = call.head.find(kHeadEnd) + kHeadEnd.size();
    // The reads that completed the head may have brought the start of the body along, so those
    // bytes are moved over before the head is cut.
    call.body = call.head.substr(headSize);
    call.head.resize(headSize);

    const auto words = Text::Split(std::string_view(call.head).substr(0, call.head.find(kLineEnd)), " ");
    if (words.size() != 3) return {};
    // Without a "?" the mark is the target's full size, which leaves the query empty. "/a/x?b=1"
    // has its mark at 4: path "/a/x", query "b=1".
    const std::size_t mark = std::min(words[1].find('?'), words[1].size());
    call.method = words[0];
    call.path = words[1].substr(0, mark);
    call.query = words[1].substr(std::min(mark + 1, words[1].size()));

    const std::uint64_t length = Text::TryParse<std::uint64_t>(call.Header("Content-Length")).value_or(0);
    // A length that is missing or no number counts as 0, so such a request needs no further read.
    while (call.body.size() < length)
        if (!ReadMore(stream, call.body)) return {};
    return call;
}

std::string WebCall::Header(std::string_view name) const {
    for (const std::string_view line : Text::Split(head, kLineEnd)) {
        const std::size_t colon = line.find(':');
        if (colon != line.npos && Text::EqualIgnoringCase(line.substr(0, colon), name))
            return std::string(Text::Trim(line.substr(colon + 1)));
    }
    return {};
}

std::string WebReply::Head() const {
    return "HTTP/1.1 " + Text::From(status) +
           (status < 400    ? " OK"
            : status == 404 ? " Not Found"
                            : " Failed") +
           "\r\nContent-Length: " + Text::From(body.size()) + "\r\n" + headers + "\r\n";
}

}  // namespace halcyon
