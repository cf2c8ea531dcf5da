/*
 * Reads the tab-separated tables and gives their cells as text, numbers or points. GetRows loads a
 * table at its first use and keeps it unchanged while the process lives, so references and the
 * pointers from FindRow stay valid. Cells are kept as text and parsed at each call, so a malformed
 * one shows up when it is asked for, not at loading.
 */
#include "sample/server/game/Tables.h"

#include <mutex>
#include <sstream>

#include "engine/core/Error.h"
#include "engine/platform/Files.h"

namespace halcyon::practice {
namespace {

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    // An empty part in the middle is kept, one at the very end is not: a closing line break adds
    // no row.
    for (std::string part; std::getline(stream, part, separator);)
        parts.push_back(part);
    return parts;
}

std::vector<Row> ReadTable(const std::string& name) {
    constexpr std::size_t kHeadLines = 2;  // titles and types
    const std::vector<std::string> lines =
        Split(Files::ReadText(HALCYON_SAMPLE_TABLES "/" + name + ".tsv"), '\n');
    const std::vector<std::string> titles = Split(lines.at(0), '\t');
    std::vector<Row> rows;
    for (std::size_t line = kHeadLines; line < lines.size(); ++line) {
        const std::vector<std::string> cells = Split(lines[line], '\t');
        Row& row = rows.emplace_back();
        // A short line leaves its last columns without a cell, and Text then throws for them.
        for (std::size_t i = 0; i < titles.size() && i < cells.size(); ++i)
            row.cells[titles[i]] = cells[i];
    }
    return rows;
}

}  // namespace

const std::string& Row::Text(const std::string& column) const {
    const auto cell = cells.find(column);
    if (cell == cells.end()) throw Error("A row has no cell " + column);
    return cell->second;
}

int Row::Int(const std::string& column) const {
    int value = 0;
    // Reads the leading number and ignores the rest: "3|2" gives 3.
    if (!(std::istringstream(Text(column)) >> value)) throw Error("No number in a cell " + column);
    return value;
}

std::vector<float> Row::Numbers(const std::string& column) const {
    std::vector<float> numbers;
    if (Text(column) == "-1") return numbers;
    std::istringstream stream(Text(column));
    // Skips one character after each number, whichever separator it is: "3:1" gives 3 and 1.
    for (float number = 0; stream >> number; stream.ignore())
        numbers.push_back(number);
    return numbers;
}

Vector2 Row::Point(const std::string& column) const {
    const std::vector<float> numbers = Numbers(column);
    if (numbers.size() != 2) throw Error("No point in a cell " + column);
    return {numbers[0], numbers[1]};
}

const std::vector<Row>& GetRows(const std::string& table) {
    static std::mutex mutex;  // a test may run several servers
    static std::map<std::string, std::vector<Row>> tables;
    // Held while the file is read, so that two servers don't load one table twice. Later
    // insertions into the map leave earlier tables where they are.
    const std::lock_guard lock(mutex);
    const auto found = tables.find(table);
    return found != tables.end() ? found->second : tables.emplace(table, ReadTable(table)).first->second;
}

const Row* FindRow(const std::string& table, int value, const std::string& column) {
    // Rows are tried in order, so every row before the match needs a number in that column too, or
    // Int throws.
    for (const Row& row : GetRows(table))
        if (row.Int(column) == value) return &row;
    return nullptr;
}

}  // namespace halcyon::practice
