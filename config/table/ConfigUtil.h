#pragma once

#include <string_view>

#include "config/table/CellList.h"
#include "engine/core/Math.h"

namespace halcyon {

/// Reads cells that are written as texts: lists, pairs and vectors. "-1" stands for none.
class ConfigUtil {
    HALCYON_PLAIN(ConfigUtil)

    /// T: a CellList, std::optional<IdCount>, Vector3, int or float. What is no number is an Error that
    /// quotes it. To scripts these are ParseListInt, ParseIdCount...
    template <class T>
    static T Parse(std::string_view text);
};

class TableUtil {
    HALCYON_PLAIN(TableUtil)

    /// Nothing, no text, or the "-1" of an empty cell.
    static bool isEmptyString(std::string_view text) { return text.empty() || text == "-1"; }
};

}  // namespace halcyon
