/*
 * Builds the index and the data of a table from its text, where tabs separate cells, the first
 * line holds titles, the second types and the others rows. The constructor of TableWriter drives a
 * TableBuilder: ReadHead sets up the columns that AddRow relies on, AddRow writes one row and its
 * place in the index, and Finish turns both messages into bytes. Bad lines and cells are collected
 * in problems instead of ending the run, so one pass can report many. Given a row class, the
 * builder also reads the cells back the way the client does.
 */
#include "config/table/TableWriter.h"

#include <algorithm>
#include <google/protobuf/io/coded_stream.h>

#include "config/Config.pb.h"
#include "config/table/CVO.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

using Cell = api::config::ConfigValue;

// Lets a cell hold tabs and line ends, which would otherwise split it: a backslash and an n become
// one line end, two backslashes become one.
std::string Unescape(std::string_view cell) {
    std::string text;
    for (std::size_t i = 0; i < cell.size(); ++i) {
        char c = cell[i];
        if (c == '\\') {
            // A backslash at the very end counts as one before a space, so it fails the check
            // below like any other wrong escape.
            c = ++i < cell.size() ? cell[i] : ' ';
            if (c != 't' && c != 'n' && c != '\\')
                throw Error("a backslash stands before t, n or another backslash");
            c = c == 't' ? '\t' : c == 'n' ? '\n' : c;
        }
        text += c;
    }
    return text;
}

struct CellType {
    std::string_view name;
    std::type_index field;  ///< that reads it
    void (*write)(std::string_view text, Cell& cell);
};
const CellType kCellTypes[] = {
    {"int", typeid(int),
     [](std::string_view text, Cell& cell) { cell.set_int_value(Text::Parse<int>(text)); }},
    {"float", typeid(float),
     [](std::string_view text, Cell& cell) { cell.set_float_val(Text::Parse<float>(text)); }},
    {"bool", typeid(bool),
     [](std::string_view text, Cell& cell) { cell.set_bool_val(Text::Parse<bool>(text)); }},
    {"string", typeid(std::string),  // and all that is written as a text
     [](std::string_view text, Cell& cell) { cell.set_string_val(Unescape(text)); }},
};
// Taken by position, so the string entry has to stay the fourth.
const CellType& kText = kCellTypes[3];

// A field that is no int, float or bool, such as a CellList, is expected in a string column.
const CellType& TypeFor(const Column& column) {
    const CellType* type = std::ranges::find(kCellTypes, column.type, &CellType::field);
    return type == std::end(kCellTypes) ? kText : *type;
}

class TableBuilder {
public:
    // Without a row class m_Row is null: no columns are looked for, no cells are read back, and a
    // double key is not reported.
    TableBuilder(TableWriter& table, const Type* rowClass)
        : m_Table(table), m_Row(rowClass ? static_cast<CVO*>(rowClass->Create()) : nullptr) {}

    /// False when nobody can tell what the rows hold.
    bool ReadHead(std::string_view titles, std::string_view types) {
        // Set before the checks, because HasAllCells compares each line with the number of titles.
        m_Titles = Text::Split(titles, "\t");
        if (!HasAllCells(1, titles) || !HasAllCells(2, types)) return false;
        // Without a "key" column this is the number of titles, which is no valid place; the
        // problem told next makes ReadHead fail before anyone uses it.
        m_Key = std::ranges::find(m_Titles, "key") - m_Titles.begin();
        if (m_Key == m_Titles.size()) Tell("line 1: there is no column \"key\"");
        for (std::string_view name : Text::Split(types, "\t")) {
            const CellType* type = std::ranges::find(kCellTypes, name, &CellType::name);
            // One type is pushed in each round, so the size of m_Types is the place of the current
            // column.
            const std::string title(m_Titles[m_Types.size()]);
            if (type == std::end(kCellTypes))
                Tell("line 2, column " + title + ": there is no type \"" + std::string(name) + "\"");
            // An unknown type is pushed as well, to keep the places in step. It is never used,
            // since its problem ends ReadHead below.
            m_Types.push_back(type);
            m_Index.add_config_title(title);
            m_Index.add_config_type(std::string(name));
        }
        if (!m_Table.problems.empty()) return false;
        // Problems found here do not make ReadHead fail, so the rows are still checked and their
        // problems reported in the same run.
        FindColumns();
        return true;
    }

    void AddRow(int row, std::string_view line) {
        if (!HasAllCells(row + kHeadLines + 1, line)) return;
        const auto texts = Text::Split(line, "\t");
        api::config::ConfigRow& cells = *m_Data.add_config_row();
        for (std::size_t i = 0; i < texts.size(); ++i) {
            try {
                // The cell is added before AddCell can throw, so a bad one still takes its place
                // and the later cells stay under their titles.
                AddCell(row, i, texts[i], *cells.add_config_val());
            } catch (const Error& error) {
                Tell(TableFile::PlaceOf(row, m_Titles[i]) + ": " + error.Message());
            }
        }

        // Before each row the data has one byte for the field and then the row's size.
        const auto size = std::uint32_t(cells.ByteSizeLong());
        // With m_End at 0, a row of 5 bytes has a size of one byte and stands from 2 to 7. If a
        // row of 200 bytes follows, its size takes two bytes, so it stands from 10 to 210. Each
        // row added to m_Data has to pass here, and its cells must not change afterwards, or the
        // later places are wrong.
        const int begin = m_End + 1 + int(google::protobuf::io::CodedOutputStream::VarintSize32(size));
        m_End = begin + int(size);
        api::config::ConfigIndex& place = *m_Index.add_config_index();
        *place.mutable_key() = cells.config_val(int(m_Key));
        place.set_star_index(begin);
        // The end is the first byte behind the row, as TableFile::ReadRow expects.
        place.set_end_index(m_End);
    }

    // Runs even when rows had problems, so index and data being filled does not mean that the
    // table is good; only an empty problems does.
    void Finish() {
        m_Table.index = m_Index.SerializeAsString();
        m_Table.data = m_Data.SerializeAsString();
    }

    static constexpr int kHeadLines = 2;

private:
    void Tell(std::string problem) { m_Table.problems.push_back(std::move(problem)); }

    bool HasAllCells(int number, std::string_view line) {
        // One tab separates two cells, so an empty line counts as one cell and is a problem in a
        // table with several columns.
        const auto count = std::size_t(std::ranges::count(line, '\t') + 1);
        std::string problem;
        if (!Text::IsUtf8(line))
            problem = "the text is not UTF-8";
        else if (count != m_Titles.size())
            problem =
                "there are " + Text::From(count) + " cells for " + Text::From(m_Titles.size()) + " columns";
        else
            return true;
        Tell("line " + Text::From(number) + ": " + problem);
        return false;
    }

    /// What the client looks for in the table.
    void FindColumns() {
        // All start as null, and a column stays null when the class does not ask for it or its
        // type is wrong.
        m_Columns.resize(m_Titles.size());
        if (!m_Row) return;
        for (const Column& column : CVO::ColumnsOf(m_Row->GetType())) {
            const std::size_t place = std::ranges::find(m_Titles, column.title) - m_Titles.begin();
            if (place == m_Titles.size())
                Tell("line 1: there is no column \"" + column.title + "\"");
            else if (m_Types[place] != &TypeFor(column))
                Tell("line 2, column " + column.title + ": the type has to be " +
                     std::string(TypeFor(column).name));
            else
                m_Columns[place] = &column;
        }
    }

    void AddCell(int row, std::size_t place, std::string_view text, Cell& cell) {
        // Comes first, because TextOf and the client's read below take their values from the
        // filled cell.
        m_Types[place]->write(text, cell);
        if (place == m_Key) {
            const auto [first, isNew] = m_Table.keys.emplace(TextOf(place, cell), row);
            if (!isNew && m_Row)
                throw Error("line " + Text::From(first->second + kHeadLines + 1) + " has " + first->first +
                            ", too");
        }
        const Column* column = m_Columns[place];
        if (!column) return;
        // The value itself is not used. An Error from this read reaches AddRow, which adds the
        // line and the column to it.
        column->read(*m_Row, cell);
        if (column->names.empty()) return;
        const std::string names = TextOf(place, cell);
        // A text column holds one name as a whole. In other columns each item between "|" may give
        // one: "3:fish|bird" gives fish and bird, because without a colon find returns npos, and
        // npos + 1 is 0, the start of the item.
        if (column->type == typeid(std::string)) return AddName(row, *column, names);
        for (std::string_view name : Text::Split(names, "|"))
            AddName(row, *column, name.substr(name.find(':') + 1));  // of a pair, the second
    }

    std::string TextOf(std::size_t place, const Cell& cell) const {
        return m_Types[place] == &kText ? cell.string_val() : Text::From(cell.int_value());
    }

    /// Some names get a number from the client: "Fish{0}".
    void AddName(int row, const Column& column, std::string_view name) {
        // Empty texts, "-1" and "0" name nothing.
        if (!TableUtil::isEmptyString(name) && name != "0" && name.find('{') == name.npos)
            m_Table.names.push_back({row, &column, std::string(name)});
    }

    TableWriter& m_Table;
    const Ptr<CVO> m_Row;  // reads one row after the other
    // Views into the text given to TableWriter, so the builder must not outlive that text. m_Types
    // and m_Columns have the same order.
    std::vector<std::string_view> m_Titles;
    std::vector<const CellType*> m_Types;
    std::vector<const Column*> m_Columns;  // null where the client reads nothing
    std::size_t m_Key = 0;
    int m_End = 0;
    api::config::ConfigTable m_Index;
    api::config::ConfigData m_Data;
};

}  // namespace

TableWriter::TableWriter(std::string_view text, const Type* rowClass) {
    // Otherwise the line end that closes the last row would open one more, empty line.
    if (text.ends_with('\n')) text.remove_suffix(1);
    const auto lines = Text::Split(text, "\n");
    if (lines.size() < TableBuilder::kHeadLines) {
        problems.emplace_back("a table begins with a line of titles and one of types");
        return;
    }
    TableBuilder table(*this, rowClass);
    // Without a usable head the rows cannot be checked, so index and data are not written, and
    // problems tells why.
    if (!table.ReadHead(lines[0], lines[1])) return;
    for (std::size_t i = TableBuilder::kHeadLines; i < lines.size(); ++i)
        table.AddRow(int(i) - TableBuilder::kHeadLines, lines[i]);
    table.Finish();
}

}  // namespace halcyon
