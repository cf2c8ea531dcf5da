#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Math.h"

// The sample's own tables, read from their texts, so that the server says nothing a second time.
namespace halcyon::practice {

/// A column that it lacks, or a cell of another form, is an Error.
struct Row {
    const std::string& Text(const std::string& column) const;
    int Int(const std::string& column) const;
    /// Of a list or a pair: "3|2", "3:1". "-1" is empty.
    std::vector<float> Numbers(const std::string& column) const;
    Vector2 Point(const std::string& column) const;

    std::map<std::string, std::string> cells;
};

const std::vector<Row>& GetRows(const std::string& table);
/// The first with that number in the column, or nothing.
const Row* FindRow(const std::string& table, int value, const std::string& column = "key");

}  // namespace halcyon::practice
