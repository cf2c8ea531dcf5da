#pragma once

#include <string_view>

#include "config/table/CellList.h"
#include "engine/core/Math.h"

namespace halcyon {

class TableFile;

/// How cells are read into a field of one C++ type, and how scripts see it (CVO.cpp).
struct CellKind;
template <class T>
const CellKind& CellKindOf();

/// A field of a row class and the column that fills it.
struct Column {
    const char* name;   ///< of the field, also for scripts
    std::string title;  ///< in the table
    const CellKind* kind;
    std::ptrdiff_t offset;
    int position = -1;  ///< in the table's file
};

/// A row of a table. Whoever asks for it gets the same one, and nobody can change it. One line per column is
/// all that a row class needs:
///
///     struct SkillLvCVO final : CVO {
///         HALCYON_ROW(SkillLvCVO)
///         COLUMN(int, SkillGroup);                 // "skillGroup" in the table, row.SkillGroup in scripts
///         COLUMN_TITLED(int, mouthId, "mouseId");  // where the title is not the name
///     };
///     HALCYON_DESCRIBE_ROW(SkillLvCVO)             // in a .cpp
class CVO : public Counted {
    HALCYON_CLASS(CVO, Counted)
public:
    CVO() = default;
    ~CVO() override;

    /// The groups that the row belongs to. Classes without groups raise an Error.
    virtual int getIndex() const;
    virtual int getIndex2() const;

    static std::vector<Column> ColumnsOf(const Type& rowClass);

    /// Reads the cells. An Error when one of them, or the file, is damaged; false when there is no data file.
    bool Fill(const Ptr<TableFile>& file, int row, const std::vector<Column>& columns);

protected:
    /// Makes the columns properties that scripts can read.
    template <class Row>
    static ClassBuilder<Row>& DescribeColumns(ClassBuilder<Row>& type) {
        AddColumnMembers(Row::StaticType());
        return type;
    }

    /// The initial value of a column. The row that `ColumnsOf` makes tells by it what its class consists of.
    template <class T>
    T Announce(const T* field, const char* name, const char* title = nullptr) const {
        if (s_Announced) [[unlikely]]
            Announce(field, CellKindOf<T>(), name, title);
        return T();
    }

private:
    void Announce(const void* field, const CellKind& kind, const char* name, const char* title) const;
    static void AddColumnMembers(const Type& rowClass);
    template <class T>
    T Read(std::string_view title) const;

    static std::vector<Column>* s_Announced;
    Ptr<TableFile> m_File;
    int m_Row = 0;
};

}  // namespace halcyon

#define HALCYON_ROW(Class)    \
    HALCYON_CLASS(Class, CVO) \
public:

#define HALCYON_DESCRIBE_ROW(Class) \
    HALCYON_DESCRIBE(Class) {       \
        DescribeColumns(type);      \
    }

#define COLUMN(Type, name) Type name = Announce<Type>(&name, #name)
#define COLUMN_TITLED(Type, name, title) Type name = Announce<Type>(&name, #name, title)
