/*
 * Reads a table from two assets: the index, with the titles, the keys and a byte range for each
 * row, and the data, with the rows themselves. Open parses the index and keeps the ranges in
 * m_Places; ReadRow loads the data on first use and parses only the bytes of the row in question.
 * A row's position is its order in the index, and the key maps lead to that same position.
 */
#include "config/table/TableFile.h"

#include <algorithm>
#include <google/protobuf/arena.h>

#include "config/Config.pb.h"
#include "config/table/CTable.h"
#include "engine/asset/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

Ptr<TextAsset> LoadFile(const std::string& name) {
    const std::string path = "Config/" + name;
    const auto file = Assets::Load<TextAsset>(path);
    // An asset that exists but does not load is an Error; one that does not exist is returned as
    // null, and the caller decides what that means.
    if (!file && Assets::Has(path)) throw Error(path + " cannot be read");
    return file;
}

/// Protocol::Parse also walks through all messages for unknown fields, which nobody here would ever see.
void Parse(std::string_view bytes, google::protobuf::Message& message, const std::string& table) {
    if (!message.ParseFromArray(bytes.data(), int(bytes.size())))
        throw Error("The table " + table + " is damaged: broken " + message.GetTypeName());
}

}  // namespace

Ptr<TableFile> TableFile::Open(const std::string& name, TableKey key) {
    const auto asset = LoadFile(name + "Bidx.bytes");
    if (!asset) return {};
    // The index has one message for each row; the arena frees them all together when Open ends.
    // ReadIndex therefore copies what the TableFile keeps.
    google::protobuf::Arena arena;
    auto& index = *google::protobuf::Arena::CreateMessage<api::config::ConfigTable>(&arena);
    Parse(asset->GetBytes(), index, name);
    auto file = Make<TableFile>();
    file->m_Name = name;
    file->ReadIndex(index, key);
    return file;
}

void TableFile::ReadIndex(const api::config::ConfigTable& index, TableKey key) {
    m_Titles.assign(index.config_title().begin(), index.config_title().end());
    m_Places.reserve(index.config_index_size());
    for (const api::config::ConfigIndex& entry : index.config_index()) {
        // GetRowCount() is the number of places so far and thus the position of this entry, so the
        // maps must be filled before push_back. Assigning lets a later equal key replace the
        // earlier one.
        if (key == TableKey::Integer) m_Numbers[entry.key().int_value()] = GetRowCount();
        if (key == TableKey::Text) m_Texts[entry.key().string_val()] = GetRowCount();
        m_Places.push_back({entry.star_index(), entry.end_index()});
    }
}

std::string TableFile::PlaceOf(int row, std::string_view title) {
    constexpr int kFirstLine = 3;  // behind the titles and the types
    return "line " + Text::From(row + kFirstLine) + ", column " + std::string(title);
}

int TableFile::FindColumn(std::string_view title) const {
    const auto found = std::ranges::find(m_Titles, title);
    return found == m_Titles.end() ? -1 : int(found - m_Titles.begin());
}

bool TableFile::ReadRow(int position, api::config::ConfigRow& row) {
    // Kept once loaded. While it is missing, each call looks for it and logs again.
    if (!m_Data) m_Data = LoadFile(m_Name + ".bytes");
    if (!m_Data) {
        XLogger::LogError("There is no Config/" + m_Name + ".bytes");
        return false;
    }
    const std::string_view data = m_Data->GetBytes();
    // The position has to lie between 0 and GetRowCount() - 1, as FindRow gives it when it finds a
    // row.
    const auto [begin, end] = m_Places[position];
    // The first two tests also make sure that end is not negative, so the cast cannot turn it into
    // a huge size. An empty range is allowed.
    if (begin < 0 || begin > end || std::size_t(end) > data.size())
        throw Error("The table " + m_Name + " is damaged: its index leads outside its data");
    Parse(data.substr(begin, end - begin), row, m_Name);
    return true;
}

const api::config::ConfigValue* TableFile::FindCell(const api::config::ConfigRow& row, int column,
                                                    std::string_view title) const {
    // Catches both the -1 of FindColumn and a row with fewer cells than the table has titles.
    if (column >= 0 && column < row.config_val_size()) return &row.config_val(column);
    XLogger::LogError(Format("找不到属性：{0},index:{1},totalPropCount:{2}", title, column, m_Titles.size()));
    return nullptr;
}

}  // namespace halcyon
