#pragma once

#include "config/table/CTable.h"

namespace halcyon {

/// Rows of one group by their own class. Nothing when no row has the key.
template <class Row>
class RowsOf {
public:
    class Walk {
    public:
        explicit Walk(const CVO* const* place) : m_Place(place) {}
        const Row* operator*() const { return static_cast<const Row*>(*m_Place); }
        Walk& operator++() {
            ++m_Place;
            return *this;
        }
        bool operator==(const Walk&) const = default;

    private:
        const CVO* const* m_Place;
    };

    explicit RowsOf(const RowGroup* rows) : m_Rows(rows) {}
    explicit operator bool() const { return m_Rows; }
    std::size_t size() const { return m_Rows ? m_Rows->size() : 0; }
    const Row* operator[](std::size_t index) const { return static_cast<const Row*>((*m_Rows)[index]); }
    Walk begin() const { return Walk(m_Rows ? m_Rows->begin() : nullptr); }
    Walk end() const { return Walk(m_Rows ? m_Rows->end() : nullptr); }

private:
    const RowGroup* m_Rows;
};

/// A table by the class of its rows. Rows are null when there is none; see CTable.
template <class Row, class Key = int>
class ClientCTable : public CTable {
public:
    ClientCTable() : ClientCTable(std::is_same_v<Key, int> ? TableKey::Integer : TableKey::Text) {}

    const Row* getItemAt(int position) { return static_cast<const Row*>(GetRow(position)); }
    const Row* getByID(Key key) { return static_cast<const Row*>(FindRow(key)); }
    RowsOf<Row> getListByIndex(int group) { return RowsOf<Row>(FindGroup(group)); }

protected:
    explicit ClientCTable(TableKey key) : CTable(TypeOf<Row>(), key) {}
};

/// A table that reads all of its rows when it is first used.
template <class Row>
class ReadyCTable final : public ClientCTable<Row> {
    void OnInitTable() override { CTable::loadAll(); }
};

/// A table that is looked up by texts.
template <class Row>
using StringClientCTable = ClientCTable<Row, std::string_view>;

}  // namespace halcyon
