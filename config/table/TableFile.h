#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/TextAsset.h"
#include "engine/core/OrderedMap.h"

namespace com::brindle::halcyon::api::config {
class ConfigRow;
class ConfigTable;
class ConfigValue;
}  // namespace com::brindle::halcyon::api::config

namespace halcyon {

namespace api = com::brindle::halcyon::api;

enum class TableKey;  // see CTable.h

/// The two files of a table: the index, read at once, and the rows, each read when it is asked for.
class TableFile final : public Counted {
public:
    /// Nothing when the table has no index. Damaged files are an Error, here and below.
    static Ptr<TableFile> Open(const std::string& name, TableKey key);

    const std::string& GetName() const { return m_Name; }
    /// Where a cell stands in the text that the table was made of: "line 5, column speed".
    static std::string PlaceOf(int row, std::string_view title);

    int GetRowCount() const { return int(m_Places.size()); }
    /// The position of a row, -1 for none. The last one of equal keys counts.
    int FindRow(int key) const { return Or(m_Numbers.Find(key)); }
    int FindRow(std::string_view key) const { return Or(m_Texts.Find(key)); }

    /// The first column of a title, -1 for none.
    int FindColumn(std::string_view title) const;

    /// False when the data file is missing, which is logged.
    bool ReadRow(int position, api::config::ConfigRow& row);
    /// The cell at FindColumn(title). Null when the row has none, which is logged.
    const api::config::ConfigValue* FindCell(const api::config::ConfigRow& row, int column,
                                             std::string_view title) const;

private:
    struct Place {
        int begin, end;
    };
    static int Or(const int* position) { return position ? *position : -1; }
    void ReadIndex(const api::config::ConfigTable& index, TableKey key);

    std::string m_Name;
    std::vector<std::string> m_Titles;
    std::vector<Place> m_Places;
    OrderedMap<int, int> m_Numbers;  // one of the two is in use
    OrderedMap<std::string, int> m_Texts;
    Ptr<TextAsset> m_Data;
};

}  // namespace halcyon
