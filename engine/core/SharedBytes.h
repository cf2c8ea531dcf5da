#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace halcyon {

/// Bytes that stay where they lie, in a mapped file for one, as long as a copy of this lives.
struct SharedBytes {
    static SharedBytes Own(std::string bytes) {
        const auto owner = std::make_shared<const std::string>(std::move(bytes));
        return {owner, *owner};
    }

    std::shared_ptr<const void> owner;
    std::string_view view;
};

}  // namespace halcyon
