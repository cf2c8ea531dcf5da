#pragma once

#include "engine/object/Value.h"
#include "engine/platform/WebRequest.h"

namespace halcyon {

/// A form that scripts fill and send.
class HttpForm final : public Counted {
    HALCYON_CLASS(HttpForm, Counted)
public:
    void AddField(const std::string& name, const Value& value);

    WebRequest::Fields fields;
};

/// A request that scripts complete with headers before they send it.
class PreparedRequest final : public Counted {
    HALCYON_CLASS(PreparedRequest, Counted)
public:
    explicit PreparedRequest(WebRequest content) : content(std::move(content)) {}

    WebRequest content;
};

}  // namespace halcyon
