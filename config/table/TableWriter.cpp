#include "config/table/TableWriter.h"

#include <algorithm>
#include <google/protobuf/io/coded_stream.h>

#include "config/Config.pb.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

namespace api = com::brindle::halcyon::api;

std::string Unescape(std::string_view cell) {
    std::string text;
    for (std::size_t i = 0; i < cell.size(); ++i) {
        char c = cell[i];
        if (c == '\\') {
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
    void (*write)(std::string_view text, api::config::ConfigValue& cell);
};
constexpr CellType kCellTypes[] = {
    {"int", [](std::string_view text,
               api::config::ConfigValue& cell) { cell.set_int_value(Text::Parse<int>(text)); }},
    {"float", [](std::string_view text,
                 api::config::ConfigValue& cell) { cell.set_float_val(Text::Parse<float>(text)); }},
    {"bool", [](std::string_view text,
                api::config::ConfigValue& cell) { cell.set_bool_val(Text::Parse<bool>(text)); }},
    {"string",
     [](std::string_view text, api::config::ConfigValue& cell) { cell.set_string_val(Unescape(text)); }},
};

class TableBuilder {
public:
    void SetTitles(const std::vector<std::string_view>& titles) {
        m_Key = std::ranges::find(titles, "key") - titles.begin();
        if (m_Key == titles.size()) throw Error("there is no column \"key\"");
        for (std::string_view title : titles)
            index.add_config_title(std::string(title));
    }

    void SetTypes(const std::vector<std::string_view>& types) {
        CheckCount(types);
        for (std::string_view name : types) {
            const CellType* type = std::ranges::find(kCellTypes, name, &CellType::name);
            if (type == std::end(kCellTypes)) throw Error("there is no type \"" + std::string(name) + "\"");
            m_Types.push_back(type);
            index.add_config_type(std::string(name));
        }
    }

    void AddRow(const std::vector<std::string_view>& texts) {
        CheckCount(texts);
        api::config::ConfigRow& row = *data.add_config_row();
        for (std::size_t i = 0; i < texts.size(); ++i)
            m_Types[i]->write(texts[i], *row.add_config_val());

        // Before each row the data has one byte for the field and then the row's size.
        const auto size = std::uint32_t(row.ByteSizeLong());
        const int begin = m_End + 1 + int(google::protobuf::io::CodedOutputStream::VarintSize32(size));
        m_End = begin + int(size);
        api::config::ConfigIndex& place = *index.add_config_index();
        *place.mutable_key() = row.config_val(int(m_Key));
        place.set_star_index(begin);
        place.set_end_index(m_End);
    }

    api::config::ConfigTable index;
    api::config::ConfigData data;

private:
    void CheckCount(const std::vector<std::string_view>& cells) const {
        if (int(cells.size()) != index.config_title_size())
            throw Error("there are " + Text::From(cells.size()) + " cells for " +
                        Text::From(index.config_title_size()) + " columns");
    }

    std::size_t m_Key = 0;
    std::vector<const CellType*> m_Types;
    int m_End = 0;
};

}  // namespace

TableWriter::TableWriter(std::string_view text) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    const auto lines = Text::Split(text, "\n");
    if (lines.size() < 2) throw Error("a table begins with a line of titles and one of types");
    TableBuilder table;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        try {
            if (!Text::IsUtf8(lines[i])) throw Error("the text is not UTF-8");
            const auto cells = Text::Split(lines[i], "\t");
            i == 0 ? table.SetTitles(cells) : i == 1 ? table.SetTypes(cells) : table.AddRow(cells);
        } catch (const Error& error) {
            throw Error("line " + Text::From(i + 1) + ": " + error.Message());
        }
    }
    index = table.index.SerializeAsString();
    data = table.data.SerializeAsString();
}

}  // namespace halcyon
