/*
 * Keeps one copy of each text in a set that is never destroyed, so the returned references stay
 * valid, even when the set grows.
 */
#include "engine/core/Intern.h"

#include <unordered_set>

namespace halcyon {

const std::string& Intern(std::initializer_list<std::string_view> parts) {
    static auto& known = *new std::unordered_set<std::string>;
    static auto& text = *new std::string;
    // Clearing keeps the buffer, so joining a known text again needs no memory.
    text.clear();
    for (const std::string_view part : parts)
        text += part;
    const auto found = known.find(text);
    return found != known.end() ? *found : *known.insert(text).first;
}

}  // namespace halcyon
