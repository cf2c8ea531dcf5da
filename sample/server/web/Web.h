#pragma once

#include <functional>
#include <map>

#include "engine/core/Json.h"
#include "sample/server/listener/WebCall.h"

namespace halcyon::practice {

std::string MakeSecret();

/// What goes wrong with the requests of a path.
struct Mishap {
    int count = -1;                             ///< of requests; below 0: all
    std::optional<WebReply> reply;              ///< in place of the usual one
    bool stalls = false;                        ///< no answer comes
    std::optional<std::size_t> cutAfter;        ///< so many bytes of the body, then the connection breaks
    std::function<void(int socket)> beforeCut;  ///< runs outside the lock
};

/// What the web side knows: the account service, and two mirrors of the content, "/a" and "/b".
struct Web {
    const std::string appId = "trellis", signKey = MakeSecret();
    const std::string kid = MakeSecret(), macKey = MakeSecret();  ///< of the guest
    const std::string developer = "developer", password = MakeSecret();
    std::map<std::string, std::string> accounts;  ///< by token
    std::map<std::string, std::string> voices;    ///< by file id

    std::string configuration;                    ///< the announced one, as JSON
    std::map<std::string, std::string> mirrored;  ///< files by name

    // What has been ordered.
    std::map<std::string, Mishap> mishaps;
    std::int64_t clockShift = 0;  ///< milliseconds
    enum class Shown { Own, ForeignAuthority, AnotherName } certificate = Shown::Own;

    std::string IssueToken(const std::string& account = "guest");
};

}  // namespace halcyon::practice
