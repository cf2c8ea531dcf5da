#pragma once

#include <optional>
#include <string>

#include "sample/server/listener/Stream.h"

namespace halcyon {

/// A web request as the server sees it.
struct WebCall {
    std::string method, path, query;  ///< the query as it came, without its "?"
    std::string head, body;           ///< the head whole, with the empty line that ends it

    /// The next one; nothing when the connection is over or carries something else.
    static std::optional<WebCall> Read(Stream& stream);
    std::string Header(std::string_view name) const;  ///< empty without one
};

struct WebReply {
    int status = 200;
    std::string body;
    std::string headers;  ///< further ones, each with its line end

    std::string Head() const;
};

}  // namespace halcyon
