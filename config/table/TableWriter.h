#pragma once

#include <string>
#include <string_view>

namespace halcyon {

/// The two files of a table, made of its text: one line with the titles, one with the types (int, float, bool
/// or string), then one for each row. Cells stand between tabs; `\t`, `\n` and `\\` in them are a tab, a new
/// line and a backslash. Rows are found by their cell in the column "key".
struct TableWriter {
    std::string index;  ///< "Config/skillBidx.bytes"
    std::string data;   ///< "Config/skill.bytes"

    /// What is wrong with the text is an Error that names the line.
    explicit TableWriter(std::string_view text);
};

}  // namespace halcyon
