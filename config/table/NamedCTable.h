#pragma once

#include <memory>

#include "config/table/ClientCTable.h"
#include "engine/core/OrderedMap.h"
#include "framework/log/XLogger.h"

namespace halcyon {

/// A table whose rows are also found by the name in one of their columns.
template <class Row, std::string Row::*Name>
class NamedCTable final : public ClientCTable<Row> {
public:
    /// Null when there is none. Of rows with the same name, an error of the table, the first one counts.
    const Row* FindByName(std::string_view name) {
        if (!m_Names) {
            auto names = std::make_unique<OrderedMap<std::string, const Row*>>();
            for (int i = 0, size = this->count(); i < size; ++i)
                if (const Row* row = this->getItemAt(i); row && !names->Add(row->*Name, row))
                    XLogger::LogError("The table " + this->tableName() + " has the name " + row->*Name +
                                      " twice");
            m_Names = std::move(names);
        }
        const Row* const* row = m_Names->Find(name);
        return row ? *row : nullptr;
    }

private:
    std::unique_ptr<OrderedMap<std::string, const Row*>> m_Names;
};

}  // namespace halcyon
