#pragma once

#include <unordered_map>

#include "config/table/CTable.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// All tables of the game. Each is made when it is first asked for, and stays. To scripts they are
/// properties: `ConfigFacade.getTables.SkillCTable:getByID(5)`.
class Tables final : public Counted {
    HALCYON_CLASS(Tables, Counted)
public:
    template <class Table>
    Table& loadTable() {
        Ptr<CTable>& table = m_Tables[&kKey<Table>];
        if (!table) table = Make<Table>();
        return static_cast<Table&>(*table);
    }

    template <class Table>
    CTable* Get() {
        return &loadTable<Table>();
    }

    /// For the bundle builder: the class of the rows in the table "skill", null when only scripts know it;
    /// and that of the table itself if it is one of settings.
    static const Type* FindRowClass(const std::string& table);
    static const Type* FindSettings(const std::string& table);

    void Swap(Tables& others) { m_Tables.swap(others.m_Tables); }  ///< tests bring tables of their own

private:
    template <class Table>
    static constexpr char kKey = 0;

    std::unordered_map<const char*, Ptr<CTable>> m_Tables;
};

class ConfigFacade {
    HALCYON_PLAIN(ConfigFacade)
    static Tables& getTables();
};

/// How the code reaches a table: `GetTable<SkillCTable>().getByID(5)`.
template <class Table>
Table& GetTable() {
    return ConfigFacade::getTables().loadTable<Table>();
}

}  // namespace halcyon

/// In a .cpp: gives scripts a table, and opens the description of its rows' class.
#define HALCYON_TABLE(Table, Row) \
    HALCYON_ANNOUNCE_TABLE(Table) \
    HALCYON_DESCRIBE_ROW(Row)
/// The same for settings, where the table's own class is described.
#define HALCYON_SETTINGS(Table)   \
    HALCYON_ANNOUNCE_TABLE(Table) \
    HALCYON_DESCRIBE(Table)
#define HALCYON_ANNOUNCE_TABLE(Table)                           \
    [[maybe_unused]] static const bool g_##Table##IsAnnounced = \
        ClassBuilder<Tables>::Extend([](auto& type) { type.Property(#Table, &Tables::Get<Table>); });
