#pragma once

#include "config/table/ClientCTable.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Error.h"
#include "engine/core/OrderedMap.h"

namespace halcyon {

struct KVBaseCVO final : CVO {
    HALCYON_ROW(KVBaseCVO)
    COLUMN(std::string, key);
    COLUMN(std::string, value);
};

/// A table of settings. Each is one field of a derived class, and is read when the table is made:
///
///     const float m_SelectRange = Get<float>("selectRange");
class KVClientCTable : public ClientCTable<KVBaseCVO> {
    HALCYON_CLASS(KVClientCTable, CTable)
public:
    std::string tableName() const override { return m_Name; }

    void initMap();  ///< finds the keys, once; one that comes twice is an Error
    const KVBaseCVO* getRow(std::string_view key);  ///< a key that the table lacks is an Error
    const std::string& getValue(std::string_view key) { return getRow(key)->value; }

protected:
    explicit KVClientCTable(std::string name) : ClientCTable(TableKey::None), m_Name(std::move(name)) {}

    /// What cannot be read as a T is an Error.
    template <class T>
    T Get(std::string_view key) {
        const std::string& value = getValue(key);
        try {
            return ConfigUtil::Parse<T>(value);
        } catch (const Error& error) {
            throw Error("The table " + m_Name + ", key " + std::string(key) + ": " + error.Message());
        }
    }

private:
    const std::string m_Name;
    OrderedMap<std::string, const KVBaseCVO*> m_KVMap;
};

}  // namespace halcyon
