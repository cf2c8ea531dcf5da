/*
 * Makes one table of each marked class and files it under its number in s_Tables, where GetTable
 * looks it up. InitAllDTable has to run first; until then look-ups find nothing. ClearRows empties
 * the tables but keeps them, while ClearXTable drops the tables themselves.
 */
#include "config/dynamic/FacadeDTable.h"

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void FacadeDTable::InitAllDTable() {
    for (const Type* type : Type::All()) {
        if (!type->CanCreate() || !type->Implements(typeid(RegistDTableAttribute))) continue;
        const Ptr<XDynamicTable> table = static_cast<XDynamicTable*>(type->Create());
        // emplace keeps the table already there and answers false, so a second run without
        // ClearXTable in between also ends here.
        if (!s_Tables.emplace(table->getTableId(), table).second)
            throw Error("Two dynamic tables have the number " + Text::From(table->getTableId()));
    }
}

Ptr<XDynamicTable> FacadeDTable::GetTable(int tableId) {
    const auto found = s_Tables.find(tableId);
    return found == s_Tables.end() ? nullptr : found->second;
}

void FacadeDTable::ClearRows() {
    // Goes through a copy, because clear tells listeners, and one that changed s_Tables would
    // upset the loop.
    for (const auto& [id, table] : std::unordered_map(s_Tables))
        table->clear();
}

HALCYON_DESCRIBE(FacadeDTable) {
    type.Method("InitAllDTable", &InitAllDTable)
        .Method("GetTable", &GetTable)
        .Method("ContainTable", &ContainTable)
        .Method("GetTableCount", &GetTableCount)
        .Method("ClearXTable", &ClearXTable)
        // Scripts also ask for single rows, of which there are none, and nothing is kept on the device.
        .Method("GetObject", [](int) { return Ptr<IDVO>(); })
        .Method("GetObjectCount", [] { return 0; })
        .Method("ClearObject", [] {})
        .Method("SaveToLocal", [] {})
        .Method("ReadFromLocal", [] {});
}

}  // namespace halcyon
