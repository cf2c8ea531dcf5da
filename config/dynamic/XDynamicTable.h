#pragma once

#include "engine/object/Type.h"
#include "engine/object/ValueList.h"
#include "framework/events/XEventDispatcher.h"

namespace com::brindle::halcyon::api::client {
class CellValue;
class TableChange;
class TableRow;
}  // namespace com::brindle::halcyon::api::client

namespace halcyon {

namespace api = com::brindle::halcyon::api;

/// What a dynamic table raises. The argument is the row that was added or updated, else nothing.
HALCYON_ID_CLASS(TableEvent, TableChange = 1, AddOneChild = 2, RemoveOneChild = 3, UpdateProperty = 4,
                 TableReset = 5)

/// For scripts alone.
HALCYON_ID_CLASS(XDataType, Int = 1, String = 2, Float = 3, Long = 4, Bool = 5, Table = 6, KV = 7, KVList = 8,
                 IntList = 9, ListList = 10, FloatList = 11)

/// A row of a dynamic table. What a class does not override is an Error.
class IDVO : public Counted {
    HALCYON_CLASS(IDVO, Counted)
public:
    virtual std::int64_t getId() const;
    virtual void setId(std::int64_t id);
    virtual int getId2() const;
    virtual int getIndex() const;
    virtual int getIndex2() const;
    virtual void setProValue(int column, const api::client::CellValue& value);
};

/// Rows that the server keeps in step, in the order in which they came.
///
/// FacadeDTable makes one of each class that can be created and has
/// `type.Implements<RegistDTableAttribute>()` in its description.
class XDynamicTable : public XEventDispatcher {
    HALCYON_CLASS(XDynamicTable, XEventDispatcher)
public:
    using Rows = std::vector<Ptr<IDVO>>;

    const std::string& getTableName() const { return m_TableName; }
    int getTableId() const { return m_TableId; }

    virtual Ptr<IDVO> newDVO() { return {}; }
    void add(const Ptr<IDVO>& row);
    void updateProperty(const Ptr<IDVO>& row);  ///< tells that the row has changed
    void removeById(std::int64_t id);
    void clear();

    int getCount() const { return m_Rows->GetCount(); }
    Ptr<IDVO> getItemAt(int position) const;  ///< outside the table: an Error
    /// The table's own list: it follows every change.
    const Ptr<ValueList>& getAll() const { return m_Rows; }
    Ptr<IDVO> getById(std::int64_t id) const;
    /// The rows whose getIndex, or getIndex2, answers the key. Null when there are none.
    const Rows* getListByIndex(int key) { return FindGroup(m_Groups[0], &IDVO::getIndex, key); }
    const Rows* getList2ByIndex(int key) { return FindGroup(m_Groups[1], &IDVO::getIndex2, key); }

    /// Takes over what the server has changed. An incomplete row and a listener that fails are logged, and
    /// keep nothing else from being heard.
    void Apply(const api::client::TableChange& change);

protected:
    XDynamicTable(int tableId, std::string name) : m_TableId(tableId), m_TableName(std::move(name)) {}

private:
    void ApplyRow(const api::client::TableRow& changed);

    struct Groups {
        std::unordered_map<int, Rows> rows;
        bool isStale = false;
    };
    const Rows* FindGroup(Groups& groups, int (IDVO::*index)() const, int key);
    void MarkGroups() { m_Groups[0].isStale = m_Groups[1].isStale = true; }

    const int m_TableId;
    const std::string m_TableName;
    const Ptr<ValueList> m_Rows = Make<ValueList>(std::vector<Value>(), ValueList::ReadOnly);
    std::unordered_map<std::int64_t, int> m_Positions;  // by id
    Groups m_Groups[2];
};

/// Marks the dynamic tables that exist from the start on.
struct RegistDTableAttribute {};

}  // namespace halcyon
