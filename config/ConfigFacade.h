#pragma once

#include <unordered_map>

#include "config/table/CTable.h"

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

private:
    template <class Table>
    static constexpr char kKey = 0;
    template <class Table>
    CTable* Get() {
        return &loadTable<Table>();
    }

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
