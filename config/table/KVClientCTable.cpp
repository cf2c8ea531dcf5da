/*
 * Finds settings by their key. The first getRow walks through all rows and builds a map from key
 * to row, and later calls only search that map.
 */
#include "config/table/KVClientCTable.h"

#include "config/table/ScriptRows.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void KVClientCTable::initMap() {
    if (!m_KVMap.IsEmpty()) return;
    // Filled apart and moved in at the end: if a double key throws halfway, m_KVMap stays empty,
    // and the next call checks again instead of searching half a map.
    OrderedMap<std::string, const KVBaseCVO*> rows;
    for (int i = 0; i < count(); ++i) {
        const KVBaseCVO* row = getItemAt(i);
        if (row && !rows.Add(row->key, row))
            throw Error("The table " + m_Name + " has the key " + row->key + " twice");
    }
    m_KVMap = std::move(rows);
}

const KVBaseCVO* KVClientCTable::getRow(std::string_view key) {
    initMap();
    const KVBaseCVO* const* row = m_KVMap.Find(key);
    if (!row) throw Error("The table " + m_Name + " has no key " + std::string(key));
    return *row;
}

HALCYON_DESCRIBE_ROW(KVBaseCVO) {
    type.Extension("getKey", [](const KVBaseCVO& row) { return row.key; })
        .Extension("getValue", [](const KVBaseCVO& row) { return row.value; });
}
HALCYON_DESCRIBE(KVClientCTable) {
    type.Method("initMap", &KVClientCTable::initMap)
        .Method("getRow", &KVClientCTable::getRow)
        .Method("getValue", &KVClientCTable::getValue);
}

}  // namespace halcyon
