/*
 * Turns stored cells into the typed fields of a row. Announce files the columns of each row class,
 * with a reader for each field, before main starts; Fill later runs those readers over the cells
 * of one row. Scripts can also ask a row for a column by title, which goes through Read and
 * decodes the stored row again. Both ways share ReadCell for the conversion and Locate for naming
 * the place of a bad cell.
 */
#include "config/table/CVO.h"

#include <cctype>
#include <unordered_map>

#include "config/Config.pb.h"
#include "config/table/ConfigUtil.h"
#include "config/table/ScriptRows.h"
#include "config/table/TableFile.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// A cell as it is stored, for scripts. The column's type tells which field counts.
struct ConfigValue {
    HALCYON_PLAIN(ConfigValue)
    int int_value = 0;
    std::string string_val;
    float float_val = 0;
    bool bool_val = false;
};

namespace {

// The type wanted picks the stored field at compile time. Lists, pairs, matrices and the other
// compound types have no field of their own and are parsed from string_val.
template <class T>
T ReadCell(const api::config::ConfigValue& cell) {
    if constexpr (std::is_same_v<T, std::optional<ConfigValue>>)
        return ConfigValue{cell.int_value(), cell.string_val(), cell.float_val(), cell.bool_val()};
    else if constexpr (std::is_same_v<T, int>)
        return cell.int_value();
    else if constexpr (std::is_same_v<T, float>)
        return cell.float_val();
    else if constexpr (std::is_same_v<T, bool>)
        return cell.bool_val();
    else if constexpr (std::is_same_v<T, std::string>)
        return cell.string_val();
    else
        return ConfigUtil::Parse<T>(cell.string_val());
}

/// What `read` cannot read tells where it stands.
template <class Read>
auto Locate(const TableFile& file, int row, std::string_view title, const Read& read) {
    // Only an Error is caught and raised again with the table, row and column in front; other
    // exceptions pass unchanged.
    try {
        return read();
    } catch (const Error& error) {
        throw Error("The table " + file.GetName() + ", " + TableFile::PlaceOf(row, title) + ": " +
                    error.Message());
    }
}

}  // namespace

template <class T>
CellReader ReaderOf(T CVO::*field) {
    // The field really belongs to a class derived from CVO, since Announce casts the pointer. The
    // reader may therefore be given only rows of that class.
    return [field](CVO& row, const api::config::ConfigValue& cell) { row.*field = ReadCell<T>(cell); };
}
// The template's body is in this .cpp, so a column type needs a line here; a row class that uses
// another type does not link.
template CellReader ReaderOf(int CVO::*);
template CellReader ReaderOf(float CVO::*);
template CellReader ReaderOf(bool CVO::*);
template CellReader ReaderOf(std::string CVO::*);
template CellReader ReaderOf(std::optional<IdCount> CVO::*);
template CellReader ReaderOf(ListInt CVO::*);
template CellReader ReaderOf(ListFloat CVO::*);
template CellReader ReaderOf(ListString CVO::*);
template CellReader ReaderOf(ListIdCount CVO::*);
template CellReader ReaderOf(MatrixInt CVO::*);
template CellReader ReaderOf(PairInt CVO::*);
template CellReader ReaderOf(ListPairInt CVO::*);
template CellReader ReaderOf(Vector3 CVO::*);

CVO::~CVO() = default;

// CTable calls this for each row when it makes groups, so a class without groups fails only when
// somebody looks one up or calls it directly.
int CVO::getIndex() const {
    throw Error("ICVO getType1 must be override");
}
int CVO::getIndex2() const {
    throw Error("ICVO getType2 must be override");
}

/// Filled before main starts, like the descriptions of the classes.
static std::unordered_map<const Type*, std::vector<Column>>& AllColumns() {
    // Made at the first call, because row classes announce themselves from several .cpp files
    // whose order of initialization is not fixed. It is never deleted, so it also outlasts other
    // statics at exit.
    static auto& columns = *new std::unordered_map<const Type*, std::vector<Column>>;
    return columns;
}

const std::vector<Column>& CVO::ColumnsOf(const Type& rowClass) {
    // A class that has announced nothing gets an empty list. The reference stays good when other
    // classes are added, as the map does not move its elements.
    return AllColumns()[&rowClass];
}

void CVO::Announce(const Type& rowClass, std::vector<Column> columns) {
    for (Column& column : columns)
        if (column.title.empty()) {
            // A column without a title of its own takes the field's name with a small first
            // letter: Sound reads the column "sound". Titles that were given stay as they are.
            column.title = column.name;
            column.title.front() = char(std::tolower(column.title.front()));
        }
    // emplace keeps a list that is already there, so a class must be announced before anybody asks
    // for its columns.
    AllColumns().emplace(&rowClass, std::move(columns));
}

bool CVO::Fill(const Ptr<TableFile>& file, int row, const std::vector<int>& positions) {
    // Kept for Read, which goes back to the file long after the fields are filled.
    m_File = file;
    m_Row = row;
    api::config::ConfigRow cells;
    if (!file->ReadRow(row, cells)) return false;
    // GetType answers the row's real class. It has to be the class that the positions were made
    // for, as index i means the same column in both lists.
    const std::vector<Column>& columns = ColumnsOf(GetType());
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const Column& column = columns[i];
        // A row without this cell leaves the field at the value it was created with.
        if (const auto* cell = file->FindCell(cells, positions[i], column.title))
            Locate(*file, row, column.title, [&] { column.read(*this, *cell); });
    }
    return true;
}

/// For scripts, which may ask for columns that the class has no field for.
template <class T>
T CVO::Read(std::string_view title) const {
    api::config::ConfigRow cells;
    // Without a file, a data row or the cell, the answer is T(): 0, an empty text or an empty
    // optional. Nothing is kept between calls, so each one reads the row from the file object
    // again.
    if (!m_File || !m_File->ReadRow(m_Row, cells)) return T();
    const auto* cell = m_File->FindCell(cells, m_File->FindColumn(title), title);
    return cell ? Locate(*m_File, m_Row, title, [&] { return ReadCell<T>(*cell); }) : T();
}

HALCYON_DESCRIBE(ConfigValue) {
    type.ReadOnly("int_value", &ConfigValue::int_value)
        .ReadOnly("string_val", &ConfigValue::string_val)
        .ReadOnly("float_val", &ConfigValue::float_val)
        .ReadOnly("bool_val", &ConfigValue::bool_val);
}

// getInt answers 0 both for a stored 0 and for a missing cell; getConfigValue tells them apart,
// since it answers an empty optional for the missing one.
HALCYON_DESCRIBE(CVO) {
    type.Method("getIndex", &CVO::getIndex)
        .Method("getIndex2", &CVO::getIndex2)
        .Method("getConfigValue", &CVO::Read<std::optional<ConfigValue>>)
        .Method("getInt", &CVO::Read<int>)
        .Method("getFloat", &CVO::Read<float>)
        .Method("getString", &CVO::Read<std::string>)
        .Method("getBool", &CVO::Read<bool>)
        .Method("getListInt", &CVO::Read<ListInt>)
        .Method("getIdCount", &CVO::Read<std::optional<IdCount>>)
        .Method("getListIdCount", &CVO::Read<ListIdCount>)
        .Method("getListString", &CVO::Read<ListString>)
        .Method("getMatrixInt", &CVO::Read<MatrixInt>)
        .Method("getMatrixString", &CVO::Read<MatrixString>)
        .Method("getPairInt", &CVO::Read<PairInt>)
        .Method("getListPairInt", &CVO::Read<ListPairInt>)
        .Method("getListFloat", &CVO::Read<ListFloat>)
        .Method("getMatirxFloat", &CVO::Read<MatrixFloat>)
        .Method("getVector3", &CVO::Read<Vector3>);
}

}  // namespace halcyon
