#pragma once

#include "engine/object/Value.h"

namespace halcyon {

/// A text in the making, which many write to.
class StringBuilder final : public Counted {
    HALCYON_CLASS(StringBuilder, Counted)
public:
    explicit StringBuilder(std::string text = {}) : text(std::move(text)) {}
    int GetLength() const { return int(text.size()); }
    std::string ToString() const override { return text; }

    std::string text;
};

}  // namespace halcyon
