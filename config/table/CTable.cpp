/*
 * Opens a table's file at first use and makes its rows one by one as they are asked for. Look-ups
 * by key or position go through Init and end in GetRow, which fills a row and keeps it in m_Rows.
 * Look-ups by group read the whole table once and keep the result. The pointers handed out belong
 * to the table and last as long as it does.
 */
#include "config/table/CTable.h"

#include <cctype>

#include "config/table/ScriptRows.h"
#include "config/table/TableFile.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

CTable::~CTable() = default;

std::string CTable::tableName() const {
    // The last three letters are cut without a look at them, so the class name has to end in CVO:
    // the 10 letters of SkillLvCVO become the 7 of SkillLv, then skillLv.
    std::string name = m_RowClass.GetName();
    name.resize(name.size() - std::string_view("CVO").size());
    name.front() = char(std::tolower(name.front()));
    return name;
}

void CTable::Load() {
    LoadTableIndex();
    // Set before the hook also because the hook's own calls go through Init, which would otherwise
    // come back here without end.
    m_IsInit = true;  // the hook uses the table; if it meets a bad row, the other rows still serve
    OnInitTable();
}

void CTable::LoadTableIndex() {
    // Scripts may call this before Init does. A second pass would append the column positions
    // again.
    if (m_File) return;
    m_File = TableFile::Open(tableName(), m_Key);
    if (!m_File) return;
    m_Rows.resize(m_File->GetRowCount());
    // In the order of ColumnsOf, because Fill pairs the two lists by index.
    for (const Column& column : CVO::ColumnsOf(m_RowClass))
        m_Positions.push_back(m_File->FindColumn(column.title));
}

int CTable::count() {
    Init();
    return int(m_Rows.size());
}

const CVO* CTable::GetRow(int position) {
    Init();
    if (position < 0 || !m_File) return nullptr;
    // In a table of five rows, 4 is the last position, 5 raises the Error and -1 has already
    // answered null.
    if (position >= int(m_Rows.size()))
        throw Error("Row " + Text::From(position) + " of the table " + tableName() + ", which has " +
                    Text::From(m_Rows.size()));
    Ptr<CVO>& row = m_Rows[position];
    if (!row) [[unlikely]] {
        const Ptr<CVO> read = static_cast<CVO*>(m_RowClass.Create());
        // The slot is taken only by a row that was filled. After false or an Error it stays empty,
        // and the next call reads again.
        if (read->Fill(m_File, position, m_Positions)) row = read;
    }
    return row.Get();
}

// A table without a file or a main key answers null silently; only a key that was looked for and
// not found is logged.
template <class Key>
const CVO* CTable::FindByKey(Key key) {
    Init();
    if (!m_File || !hasMainKey()) return nullptr;
    const int position = m_File->FindRow(key);
    if (position >= 0) return GetRow(position);
    XLogger::LogError(Format("{0} 找不到CVO by Id:{1}\r\n{2}", tableName(), key, CallStackText()));
    return nullptr;
}
const CVO* CTable::FindRow(int key) {
    return FindByKey(key);
}
const CVO* CTable::FindRow(std::string_view key) {
    // Scripts split texts into ids.
    const auto number = m_Key == TableKey::Integer ? Text::TryParse<int>(key) : std::nullopt;
    // In a table with Integer keys "12" is looked up as the number 12, in one with Text keys as it
    // stands. A text that is no number is looked up as text in both.
    return number ? FindByKey(*number) : FindByKey(key);
}

const CTable::Groups& CTable::GetGroups(int index) {
    std::unique_ptr<Groups>& groups = m_Groups[index];
    // Made once and kept, since rows do not change after they are read. If MakeGroups raises an
    // Error, nothing is stored and the next look-up tries again.
    if (!groups) groups = MakeGroups(index == 0 ? &CVO::getIndex : &CVO::getIndex2);
    return *groups;
}

const RowGroup* CTable::FindGroup(int key, int index) {
    const Groups& groups = GetGroups(index);
    const auto found = groups.find(key);
    return found == groups.end() ? nullptr : &found->second;
}

// Collects the rows in vectors that can grow, then turns each into a RowGroup. It reads every row,
// so the first look-up by group bears the cost of the whole table.
std::unique_ptr<CTable::Groups> CTable::MakeGroups(int (CVO::*index)() const) {
    std::unordered_map<int, std::vector<const CVO*>> rows;
    for (int i = 0, size = count(); i < size; ++i)
        if (const CVO* row = GetRow(i)) rows[(row->*index)()].push_back(row);
    auto groups = std::make_unique<Groups>();
    for (auto& [key, group] : rows)
        groups->emplace(key, std::move(group));
    return groups;
}

void CTable::loadAll() {
    for (int i = 0, size = count(); i < size; ++i)
        GetRow(i);
}

HALCYON_DESCRIBE(CTable) {
    // Both forms of FindRow go under the same script names, so each has to be picked by its
    // argument type.
    const auto byNumber = Overload<int>(&CTable::FindRow);
    const auto byText = Overload<std::string_view>(&CTable::FindRow);
    type.Property("tableName", &CTable::tableName)
        .Property("hasMainKey", &CTable::hasMainKey)
        .Property("count", &CTable::count)
        .Method("Init", &CTable::Init)
        .Method("LoadTableIndex", &CTable::LoadTableIndex)
        .Method("updateListDict", &CTable::updateListDict)
        .Method("updateListDict2", &CTable::updateListDict2)
        .Method("loadAll", &CTable::loadAll)
        .Method("getItemAt", &CTable::GetRow)
        .Method("getByID", byNumber)
        .Method("getByID", byText)
        .Method("Get", byNumber)
        .Method("Get", byText)
        .Method("getListByIndex", Overload<int>(&CTable::FindGroup))
        .Method("getListByIndex2", &CTable::FindGroup2);
}

}  // namespace halcyon
