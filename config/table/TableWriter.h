#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace halcyon {

struct Column;
class Type;

/// The two files of a table, made of its text: one line with the titles, one with the types (int, float, bool
/// or string), then one for each row. Cells stand between tabs; `\t`, `\n` and `\\` in them are a tab, a new
/// line and a backslash. Rows are found by their cell in the column "key".
struct TableWriter {
    std::string index;  ///< "Config/skillBidx.bytes"
    std::string data;   ///< "Config/skill.bytes"

    /// What is wrong with the text, and left out of the files: "line 5, column speed: ...".
    std::vector<std::string> problems;

    std::unordered_map<std::string, int> keys;  ///< and the row of each

    /// A cell of a COLUMN_NAMING, or an item of its list.
    struct Name {
        int row;
        const Column* column;
        std::string text;
    };
    std::vector<Name> names;

    /// With the class of its rows, each is read as the client reads it.
    explicit TableWriter(std::string_view text, const Type* rowClass = nullptr);
};

}  // namespace halcyon
