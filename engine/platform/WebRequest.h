#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace halcyon {

bool IsAddress(const std::string& text);  ///< "https://example.org/path", with whatever scheme

/// Whether others on the way could change what comes from there: it is neither an https address nor one of
/// this machine.
bool IsOpenToOthers(const std::string& address);

/// A prepared web request; WebClient sends it. No redirect leads from https to http.
struct WebRequest {
    using Fields = std::vector<std::pair<std::string, std::string>>;

    std::string address;
    std::string method = "GET";
    Fields headers;
    std::string userAgent, proxy;
    bool keepAlive = true;
    int timeoutMilliseconds = 0;  ///< 0 or less: none of our own
    std::string saveTo;           ///< the file that takes the answer's body in place of the memory
    bool savesEmptyBody = true;   ///< else an answer without a body leaves that file as it is

    // What the answer's body has to be like. Another one fails, and no file appears.
    std::int64_t mostBytes = -1;  ///< where it is cut off; below 0: a file may have any size, a text 64 MB
    std::string md5;              ///< its digest, computed while it arrives; empty: any

    /// The body: texts and files, one after the other. Files are read while they are sent.
    struct Piece {
        std::string text;
        std::string file;
    };
    std::vector<Piece> body;

    static WebRequest Get(std::string address) { return {.address = std::move(address)}; }
    static WebRequest Post(std::string address, std::string body, std::string contentType);
    static WebRequest PostForm(std::string address, const Fields& fields);  ///< encodes the values

    struct Part {
        std::string name;
        std::string text;
        std::string file, contentType;  ///< for a file in place of the text
    };
    static WebRequest PostMultipart(std::string address, const std::vector<Part>& parts);
};

}  // namespace halcyon
