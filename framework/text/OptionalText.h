#pragma once

#include <concepts>

#include "engine/script/Convert.h"

namespace halcyon {

/// A text parameter for which scripts may hand in nothing: it reads as the empty text.
struct OptionalText : std::string_view {
    OptionalText() = default;
    template <std::convertible_to<std::string_view> T>
    OptionalText(const T& text) : std::string_view(text) {}
    bool IsMissing() const { return !data(); }
};

template <>
struct ScriptConvert<OptionalText> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Text),
                                           ParameterKinds::Set(ArgumentKind::Nothing)};
    static OptionalText Read(ScriptStack& stack, int index) {
        return stack.KindOf(index) <= ArgumentKind::Nothing ? OptionalText() : stack.ReadText(index);
    }
};

}  // namespace halcyon
