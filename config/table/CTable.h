#pragma once

#include <memory>
#include <unordered_map>

#include "config/table/CVO.h"

namespace halcyon {

enum class TableKey { None, Integer, Text };

/// Rows that belong together, in table order.
using RowGroup = CellList<const CVO*>;

/// A table of the game's design data. Nothing is loaded until it is first used, then only its index; a row is
/// read when somebody asks for it, and stays. ClientCTable.h gives the rows their types.
class CTable : public Counted {
    HALCYON_CLASS(CTable, Counted)
public:
    ~CTable() override;

    /// The stem of its files: "skillLv" for rows of the class SkillLvCVO.
    virtual std::string tableName() const;
    bool hasMainKey() const { return m_Key != TableKey::None; }

    /// Reads the index, unless that is done. All that follows begins with it. A table without files is empty,
    /// one with a damaged index is an Error each time.
    void Init() {
        if (!m_IsInit) [[unlikely]]
            Load();
    }
    void LoadTableIndex();  ///< the first half of Init, without the class's hook
    int count();
    const CVO* GetRow(int position);  ///< null below 0, an Error past the end
    /// Null when no row has the key, which is logged.
    const CVO* FindRow(int key);
    const CVO* FindRow(std::string_view key);
    /// The rows whose getIndex answers the key, or null.
    const RowGroup* FindGroup(int key) { return FindGroup(key, 0); }
    const RowGroup* FindGroup2(int key) { return FindGroup(key, 1); }  ///< by getIndex2
    /// Groups the rows now instead of at the first look-up.
    void updateListDict() { GetGroups(0); }
    void updateListDict2() { GetGroups(1); }
    /// Reads all rows.
    void loadAll();

protected:
    CTable(const Type& rowClass, TableKey key) : m_RowClass(rowClass), m_Key(key) {}
    virtual void OnInitTable() {}

private:
    using Groups = std::unordered_map<int, RowGroup>;

    void Load();
    template <class Key>
    const CVO* FindByKey(Key key);
    const RowGroup* FindGroup(int key, int index);
    const Groups& GetGroups(int index);
    std::unique_ptr<Groups> MakeGroups(int (CVO::*index)() const);

    const Type& m_RowClass;
    const TableKey m_Key;
    bool m_IsInit = false;
    Ptr<TableFile> m_File;         // none for an empty table
    std::vector<int> m_Positions;  // of the row class's columns in the file
    std::vector<Ptr<CVO>> m_Rows;  // empty where nobody has asked yet
    std::unique_ptr<Groups> m_Groups[2];
};

}  // namespace halcyon
