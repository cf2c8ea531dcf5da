#include "config/Names.h"

#include <deque>

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

/// Reads `A = "a", B = "b"`.
template <class Names>
void AddNames(ClassBuilder<Names>& type) {
    static auto& names = *new std::deque<std::string>;  // the type keeps pointers to them
    for (std::string_view entry : Text::Split(Names::kNames, ",")) {
        const std::size_t equals = entry.find('=');
        const std::string_view value = Text::Trim(entry.substr(equals + 1));
        names.emplace_back(Text::Trim(entry.substr(0, equals)));
        type.Constant(names.back().c_str(), value.substr(1, value.size() - 2));
    }
}

}  // namespace

HALCYON_DESCRIBE(ResPathConfig) {
    AddNames(type);
}
HALCYON_DESCRIBE(CTableID) {
    AddNames(type);
}

}  // namespace halcyon
