/*
 * Splits an id list into names and numbers and hands each pair to the visitor.
 */
#include "framework/constants/IdList.h"

#include <deque>

#include "engine/core/Text.h"

namespace halcyon {

void ForEachId(std::string_view ids, const std::function<void(const char* name, int id)>& visit) {
    // A deque that grows at its end leaves its strings in place, so earlier name pointers stay
    // valid.
    static auto& names = *new std::deque<std::string>;
    for (std::string_view id : Text::Split(ids, ",")) {
        if (Text::Trim(id).empty()) continue;  // behind the last comma
        std::vector<std::string_view> sides = Text::Split(id, "=");
        names.emplace_back(Text::Trim(sides.front()));
        visit(names.back().c_str(), Text::Parse<int>(sides.back()));
    }
}

}  // namespace halcyon
