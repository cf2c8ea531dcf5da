/*
 * Turns the name of a table into the class of its rows or, for settings, of the table itself, and
 * owns the one Tables object through which tables are reached.
 */
#include "config/ConfigFacade.h"

#include <cctype>

#include "config/catalogue/MediaTables.h"
#include "config/table/KVClientCTable.h"

namespace halcyon {

/// "SkillCVO" for "skill".
static const Type* FindClass(std::string table, const char* ending, const Type& base) {
    if (!table.empty()) table.front() = char(std::toupper(table.front()));
    const Type* type = Type::Find(table + ending);
    // A class that has the right name but another base counts as not found, so callers can rely on
    // the base.
    return type && type->IsA(base) ? type : nullptr;
}

const Type* Tables::FindRowClass(const std::string& table) {
    if (table.starts_with("langs_")) return &LangCVO::StaticType();
    // Settings are recognised by their table class and share one row class, so they are sorted out
    // before a row class is sought by name.
    if (FindSettings(table)) return &KVBaseCVO::StaticType();
    return FindClass(table, "CVO", CVO::StaticType());
}
const Type* Tables::FindSettings(const std::string& table) {
    return FindClass(table, "CTable", KVClientCTable::StaticType());
}

Tables& ConfigFacade::getTables() {
    static const auto& tables = *new Ptr<Tables>(new Tables);
    return *tables;
}

HALCYON_DESCRIBE(ConfigFacade) {
    type.Property("getTables", [] { return &getTables(); });
}

HALCYON_DESCRIBE(Tables) {}

}  // namespace halcyon
