#pragma once

#include <functional>
#include <typeindex>

#include "config/table/CellList.h"
#include "config/table/TableFile.h"
#include "engine/core/Math.h"
#include "engine/object/ListedFields.h"

namespace halcyon {

class CVO;

/// Reads a cell into a field of a row. CVO.cpp has the types that there are.
using CellReader = std::function<void(CVO& row, const api::config::ConfigValue& cell)>;
template <class T>
CellReader ReaderOf(T CVO::*field);

/// A field of a row class and the column that fills it.
struct Column {
    const char* name;                ///< of the field, also for scripts
    std::string title;               ///< in the table
    std::type_index type;            ///< of the field
    std::vector<const char*> names;  ///< see COLUMN_NAMING
    CellReader read;
};

/// A row of a table. Whoever asks for it gets the same one, and nobody can change it. One line per column is
/// all that a row class needs:
///
///     struct SkillLvCVO final : CVO {
///         HALCYON_ROW(SkillLvCVO)
///         COLUMN(int, SkillGroup);                 // "skillGroup" in the table, row.SkillGroup in scripts
///         COLUMN_TITLED(int, mouthId, "mouseId");  // where the title is not the name
///         COLUMN_NAMING(std::string, Sound, "Audio/{0}.mp3");  // the bundle builder looks for what it names
///     };
///
/// HALCYON_TABLE (ConfigFacade.h) describes the class, or HALCYON_DESCRIBE_ROW if another owns its table.
class CVO : public Counted {
    HALCYON_CLASS(CVO, Counted)
public:
    CVO() = default;
    ~CVO() override;

    /// The groups that the row belongs to. Classes without groups raise an Error.
    virtual int getIndex() const;
    virtual int getIndex2() const;

    static const std::vector<Column>& ColumnsOf(const Type& rowClass);

    /// Reads the cells of ColumnsOf(GetType()), which stand at `positions`. An Error when one of them, or the
    /// file, is damaged; false when there is no data file.
    bool Fill(const Ptr<TableFile>& file, int row, const std::vector<int>& positions);

    /// Makes the columns of a row class known, and properties that scripts can read.
    template <class Row>
    static bool Announce() {
        std::vector<Column> columns;
        Row::ListFields([&]<class T>(T Row::*field, const char* name, const char* title = "", auto... names) {
            columns.push_back({name, title, typeid(T), {names...}, ReaderOf(static_cast<T CVO::*>(field))});
        });
        Announce(Row::StaticType(), std::move(columns));
        return ClassBuilder<Row>::Extend([](ClassBuilder<Row>& type) {
            Row::ListFields([&](auto field, const char* name, auto...) { type.ReadOnly(name, field); });
        });
    }

private:
    static void Announce(const Type& rowClass, std::vector<Column> columns);
    template <class T>
    T Read(std::string_view title) const;

    Ptr<TableFile> m_File;
    int m_Row = 0;
};

}  // namespace halcyon

/// In the body of a row's class; leaves the access `public`.
#define HALCYON_ROW(Class)    \
    HALCYON_CLASS(Class, CVO) \
public:                       \
    HALCYON_LISTS_FIELDS(Class)

#define COLUMN(Type, name) \
    HALCYON_LISTED(name) Type name {}
#define COLUMN_TITLED(Type, name, title) \
    HALCYON_LISTED(name, title) Type name {}

/// The cells name something that has to be there, which the bundle builder looks for. Each text that follows
/// is what the client makes of a cell, {0}: the path of an asset, "Audio/{0}.mp3", or a row of another table
/// by its key, "skill:{0}". Where "|" stands between two, one of them is enough. "=" begins a name that the
/// row itself has.
#define COLUMN_NAMING(Type, name, ...) \
    HALCYON_LISTED(name, "", __VA_ARGS__) Type name {}

/// In a .cpp: opens the description of a row's class.
#define HALCYON_DESCRIBE_ROW(Class)                                                    \
    [[maybe_unused]] static const bool g_##Class##HasColumns = CVO::Announce<Class>(); \
    HALCYON_DESCRIBE(Class)
