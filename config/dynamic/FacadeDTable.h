#pragma once

#include "config/dynamic/XDynamicTable.h"

namespace halcyon {

/// The dynamic tables by the numbers that the server gives them.
class FacadeDTable {
    HALCYON_PLAIN(FacadeDTable)

    /// Once, at the start.
    static void InitAllDTable();
    static Ptr<XDynamicTable> GetTable(int tableId);  ///< nothing for an unknown number
    static bool ContainTable(int tableId) { return bool(GetTable(tableId)); }
    static int GetTableCount() { return int(s_Tables.size()); }
    static void ClearRows();  ///< they are one role's
    static void ClearXTable() { s_Tables.clear(); }

private:
    static inline std::unordered_map<int, Ptr<XDynamicTable>> s_Tables;
};

}  // namespace halcyon
