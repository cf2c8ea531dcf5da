/*
 * Applies the server's changes to a list of rows and tells listeners about them. Apply hands each
 * changed row to ApplyRow, which ends in add, updateProperty or removeById. These keep three
 * things in step: the list m_Rows, the positions by id, and the groups, which are only marked
 * stale and rebuilt at the next look-up. Events go out last, so a listener finds the table already
 * up to date.
 */
#include "config/dynamic/XDynamicTable.h"

#include "api/client/client_message.pb.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// The table asks rows for their id when it adds them and when it counts positions anew, so a row
// class cannot do without this one.
std::int64_t IDVO::getId() const {
    throw Error("IDVO getId must be override");
}
void IDVO::setId(std::int64_t) {
    throw Error("IDVO setId must be override");
}
int IDVO::getId2() const {
    throw Error("ISVO getKey must be override");
}
// Called only when groups are rebuilt. A class without groups works as long as nobody looks up a
// group in a table that has rows.
int IDVO::getIndex() const {
    throw Error("ISVO getType1 must be override");
}
int IDVO::getIndex2() const {
    throw Error("ISVO getType2 must be override");
}
void IDVO::setProValue(int, const api::client::CellValue&) {
    throw Error("ISVO SetProValue must be override");
}

void XDynamicTable::add(const Ptr<IDVO>& row) {
    // Has to come before push_back: with three rows in the table, the count 3 is the position that
    // the new row is about to take. An id that is already there is not looked for; ApplyRow does
    // that with getById.
    m_Positions[row->getId()] = getCount();
    m_Rows->items.push_back(row);
    MarkGroups();
    TellAll(TableEvent::AddOneChild, row);
}

// For a row that is in the table and has already been changed. Its id must be the one it was added
// with, since m_Positions stays as it is; the groups are marked because the change may have moved
// the row to another key.
void XDynamicTable::updateProperty(const Ptr<IDVO>& row) {
    MarkGroups();
    TellAll(TableEvent::UpdateProperty, row);
}

void XDynamicTable::removeById(std::int64_t id) {
    const auto found = m_Positions.find(id);
    if (found == m_Positions.end()) return;
    m_Rows->items.erase(m_Rows->items.begin() + found->second);
    // The rows behind the gap have moved up by one. With the ids 10, 20 and 30, removing 20 takes
    // 30 from position 2 to 1, so the positions are counted anew.
    m_Positions.clear();
    for (int i = 0; i < getCount(); ++i)
        m_Positions[getItemAt(i)->getId()] = i;
    MarkGroups();
    TellAll(TableEvent::RemoveOneChild, {});
}

void XDynamicTable::clear() {
    m_Rows->items.clear();
    m_Positions.clear();
    MarkGroups();
    TellAll(TableEvent::TableReset, {});
}

Ptr<IDVO> XDynamicTable::getItemAt(int position) const {
    if (position < 0 || position >= getCount())
        throw Error("Row " + Text::From(position) + " of the table " + m_TableName + ", which has " +
                    Text::From(getCount()));
    return m_Rows->items[position].As<IDVO>();
}

Ptr<IDVO> XDynamicTable::getById(std::int64_t id) const {
    const auto found = m_Positions.find(id);
    return found == m_Positions.end() ? nullptr : getItemAt(found->second);
}

const XDynamicTable::Rows* XDynamicTable::FindGroup(Groups& groups, int (IDVO::*index)() const, int key) {
    // A change costs only a mark, and the first look-up after it goes through all rows. That
    // look-up replaces the map, so a list handed out earlier must not be kept across a change.
    if (groups.isStale) {
        std::unordered_map<int, Rows> rows;
        for (int i = 0; i < getCount(); ++i) {
            const Ptr<IDVO> row = getItemAt(i);
            // Rows whose index answers 1, 2 and 1 give key 1 the first and third row, in table
            // order.
            rows[((*row).*index)()].push_back(row);
        }
        groups = {std::move(rows), false};
    }
    const auto found = groups.rows.find(key);
    return found == groups.rows.end() ? nullptr : &found->second;
}

void XDynamicTable::Apply(const api::client::TableChange& change) {
    for (const api::client::TableRow& changed : change.rows())
        XLogger::Guard([&] { ApplyRow(changed); });
    // Told once after all rows, on top of the event for each row, and also when the change held no
    // rows.
    TellAll(TableEvent::TableChange, {});
}

void XDynamicTable::ApplyRow(const api::client::TableRow& changed) {
    if (changed.id_columns().empty()) return XLogger::LogError("没有IdColumns，无法添加对象");
    // Fewer values than columns would make the loop below read past the end. Three columns with
    // two values are refused; a value too many is ignored.
    if (changed.id_values().empty() || changed.values_size() < changed.columns_size())
        throw Error("The server has sent an incomplete row for the table " + m_TableName);
    const std::int64_t id = changed.id_values(0).long_val();
    if (changed.op() == api::client::DELETE) removeById(id);
    if (changed.op() != api::client::INSERT_OR_UPDATE) return;

    // A new row comes from newDVO, which answers nothing in the base class, so a table that
    // receives rows has to override it.
    const Ptr<IDVO> known = getById(id), row = known ? known : newDVO();
    if (!known) row->setId(id);
    for (int i = 0; i < changed.columns_size(); ++i)
        row->setProValue(changed.columns(i), changed.values(i));
    // Only now are the cells in, so listeners see a filled row. If a cell raises an Error, a new
    // row is never added.
    known ? updateProperty(row) : add(row);
}

/// Scripts have a cell as they have every message: a table of its fields.
static void SetFromScript(IDVO& row, int column, const Ptr<ScriptTable>& fields) {
    // Builds the same message that the server sends, so a row class needs only one setProValue. A
    // field whose Value counts as false in its condition keeps the message's default.
    api::client::CellValue cell;
    if (const Value value = fields->Get("int_val")) cell.set_int_val(value.ToInt());
    if (const Value value = fields->Get("long_val")) cell.set_long_val(value.ToInt64());
    if (const Value value = fields->Get("string_val")) cell.set_string_val(value.ToText());
    if (const Value value = fields->Get("bytes_message")) cell.set_bytes_message(value.ToText());
    if (const Value value = fields->Get("bytes_val")) cell.set_bytes_val(value.ToText());
    if (const Value value = fields->Get("float_val")) cell.set_float_val(value.ToFloat());
    if (const Value value = fields->Get("double_val")) cell.set_double_val(value.ToDouble());
    if (const Value value = fields->Get("bool_val")) cell.set_bool_val(value.ToBool());
    row.setProValue(column, cell);
}

HALCYON_DESCRIBE(IDVO) {
    type.Method("getId", &IDVO::getId)
        .Method("setId", &IDVO::setId)
        .Extension("setProValue", &SetFromScript)
        .Method("getId2", &IDVO::getId2)
        .Method("getIndex", &IDVO::getIndex)
        .Method("getIndex2", &IDVO::getIndex2);
}

// Apply is not offered here; scripts change a table through add, updateProperty, removeById and
// clear.
HALCYON_DESCRIBE(XDynamicTable) {
    type.Method("getTableName", &XDynamicTable::getTableName)
        .Method("getTableId", &XDynamicTable::getTableId)
        .Method("newDVO", &XDynamicTable::newDVO)
        .Method("add", &XDynamicTable::add)
        .Method("updateProperty", &XDynamicTable::updateProperty)
        .Method("removeById", &XDynamicTable::removeById)
        .Method("clear", &XDynamicTable::clear)
        .Method("getCount", &XDynamicTable::getCount)
        .Method("getItemAt", &XDynamicTable::getItemAt)
        .Method("getAll", &XDynamicTable::getAll)
        .Method("getById", &XDynamicTable::getById)
        .Method("getListByIndex", &XDynamicTable::getListByIndex)
        .Method("getList2ByIndex", &XDynamicTable::getList2ByIndex);
}

}  // namespace halcyon
