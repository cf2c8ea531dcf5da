/*
 * Keeps items in a vector in the order they were added and finds them through a second vector of
 * positions, so a walk is a plain scan and a look-up is a hash probe. A look-up goes from the
 * hash's home through m_Entries until it meets the key or an empty entry. Erasing empties a slot
 * but leaves it in place, so the positions of the others hold until Rebuild closes the gaps and
 * numbers them anew. Derived classes must check that a key is absent before they call AddItem,
 * which does not look.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace halcyon {

/// What OrderedMap and OrderedSet share. The items lie in a row in the order they were added, erased ones
/// leave gaps, and an open-addressing hash table of their positions finds them.
template <class Key, class Item>
class OrderedTable {
public:
    using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;

    OrderedTable() = default;
    // Of items with equal keys the first one stays.
    OrderedTable(std::initializer_list<Item> items) {
        for (const Item& item : items)
            if (!Contains(KeyOf(item))) AddItem(item);
    }
    OrderedTable(const OrderedTable&) = default;
    // This table starts out empty, so the swap leaves `other` empty and usable.
    OrderedTable(OrderedTable&& other) noexcept { Swap(other); }
    // The parameter is already a copy or a moved table, so assigning a table to itself does no
    // harm; the old items die with it.
    OrderedTable& operator=(OrderedTable other) noexcept {
        Swap(other);
        return *this;
    }
    // Clear first empties the members, so an item's destructor that looks in here finds an empty
    // table.
    ~OrderedTable() { Clear(); }

    std::size_t Size() const { return m_Count; }
    bool IsEmpty() const { return m_Count == 0; }
    bool Contains(KeyView key) const { return FindItem(key) != nullptr; }
    bool Erase(KeyView key);
    void Clear();

    template <class Table>
    class Walk {
    public:
        using value_type = Item;
        using difference_type = std::ptrdiff_t;

        // m_First is the slot of the first item or, without items, the number of slots, so no gap
        // needs skipping here.
        explicit Walk(Table& table) : m_Table(&table), m_Slot(table.m_First) {}
        auto& operator*() const { return *m_Table->m_Slots[m_Slot].item; }
        auto* operator->() const { return &**this; }
        Walk& operator++() {
            do
                ++m_Slot;
            while (m_Slot < m_Table->m_Slots.size() && !m_Table->m_Slots[m_Slot].item);
            return *this;
        }
        void operator++(int) { ++*this; }
        // Not only equal: a Clear during the walk leaves fewer slots than m_Slot.
        bool operator==(std::default_sentinel_t) const { return m_Slot >= m_Table->m_Slots.size(); }

    private:
        Table* m_Table;
        std::size_t m_Slot;
    };
    auto begin() { return Walk<OrderedTable>(*this); }
    auto begin() const { return Walk<const OrderedTable>(*this); }
    std::default_sentinel_t end() const { return {}; }

protected:
    const Item* FindItem(KeyView key) const {
        // Before the first item m_Entries is empty, and there would be no entry to probe.
        if (m_Count == 0) return nullptr;
        const std::uint32_t* entry = FindEntry(key, HashOf(key));
        return *entry ? &*m_Slots[*entry - 1].item : nullptr;
    }
    Item& AddItem(Item item);  ///< the key is new

private:
    struct Slot {
        std::optional<Item> item;
        // Kept so that Erase and Rebuild find an entry's home without hashing the key again.
        std::uint32_t hash;
    };

    static KeyView KeyOf(const Item& item) {
        if constexpr (std::is_same_v<Key, Item>)
            return item;
        else
            return item.first;
    }
    // std::hash may give an integer back unchanged. Home uses only the low bits, so the bits are
    // mixed by a multiplication and the upper half is taken.
    static std::uint32_t HashOf(KeyView key) {
        const std::uint64_t hash = std::hash<std::remove_cvref_t<KeyView>>()(key);
        return static_cast<std::uint32_t>((hash ^ hash >> 32) * 0x9E3779B97F4A7C15 >> 32);
    }

    // The number of entries is a power of two, so the mask wraps around: of 8 entries, 7 is
    // followed by 0.
    std::size_t Next(std::size_t entry) const { return (entry + 1) & (m_Entries.size() - 1); }
    std::size_t Home(std::uint32_t hash) const { return hash & (m_Entries.size() - 1); }
    const std::uint32_t* FindEntry(KeyView key, std::uint32_t hash) const;
    void Rebuild();
    void Swap(OrderedTable& other) noexcept {
        m_Slots.swap(other.m_Slots);
        m_Entries.swap(other.m_Entries);
        std::swap(m_Count, other.m_Count);
        std::swap(m_First, other.m_First);
    }

    std::vector<Slot> m_Slots;
    std::vector<std::uint32_t> m_Entries;  // position of a slot + 1, or 0; twice as many as slots or more
    std::size_t m_Count = 0;
    std::size_t m_First = 0;  // no item lies before this slot
};

// Answers the key's entry or the empty one that ended the search, never null. The search ends
// because AddItem keeps at least half of the entries empty. No entry leads to an erased slot, so
// the item may be read without a check.
template <class Key, class Item>
const std::uint32_t* OrderedTable<Key, Item>::FindEntry(KeyView key, std::uint32_t hash) const {
    std::size_t entry = Home(hash);
    for (; m_Entries[entry]; entry = Next(entry)) {
        const Slot& slot = m_Slots[m_Entries[entry] - 1];
        if (slot.hash == hash && KeyOf(*slot.item) == key) break;
    }
    return &m_Entries[entry];
}

template <class Key, class Item>
Item& OrderedTable<Key, Item>::AddItem(Item item) {
    // Gaps count as slots here. The first item makes 8 entries, enough for 4 slots; a fifth item,
    // with nothing erased, makes them 32.
    if (m_Slots.size() * 2 >= m_Entries.size()) Rebuild();
    const std::uint32_t hash = HashOf(KeyOf(item));
    std::size_t entry = Home(hash);
    while (m_Entries[entry])
        entry = Next(entry);
    m_Slots.push_back({std::move(item), hash});
    m_Entries[entry] = static_cast<std::uint32_t>(m_Slots.size());
    ++m_Count;
    return *m_Slots.back().item;
}

template <class Key, class Item>
bool OrderedTable<Key, Item>::Erase(KeyView key) {
    if (m_Count == 0) return false;
    std::size_t gap = FindEntry(key, HashOf(key)) - m_Entries.data();
    if (!m_Entries[gap]) return false;
    // Read before the loop below, which overwrites this entry.
    const std::size_t erased = m_Entries[gap] - 1;

    // Entries behind the gap move up unless they would pass their home.
    for (std::size_t entry = Next(gap); m_Entries[entry]; entry = Next(entry)) {
        const std::size_t home = Home(m_Slots[m_Entries[entry] - 1].hash), mask = m_Entries.size() - 1;
        // Distances are counted backwards around the table. With 8 entries, the gap at 6 and an
        // entry at 0, the gap is 2 away: a home of 7 is 1 away, so the entry stays; a home of 5 is
        // 3 away, so it moves.
        if (((entry - home) & mask) < ((entry - gap) & mask)) continue;
        m_Entries[gap] = m_Entries[entry];
        gap = entry;
    }
    // The last gap becomes a true end of a search, so no marks for erased entries are needed.
    m_Entries[gap] = 0;
    --m_Count;

    // The item dies last: its destructor may come back here.
    [[maybe_unused]] const std::optional<Item> item = std::exchange(m_Slots[erased].item, std::nullopt);
    while (m_First < m_Slots.size() && !m_Slots[m_First].item)
        ++m_First;
    return true;
}

template <class Key, class Item>
void OrderedTable<Key, Item>::Clear() {
    std::vector<Slot> dying = std::move(m_Slots);  // the items' destructors may come back here too
    m_Slots.clear();
    m_Entries.clear();
    m_Count = m_First = 0;
    dying.clear();
    // A destructor may have added items, and these must not be swapped away.
    if (m_Slots.empty()) m_Slots.swap(dying);  // keeps the memory
}

/// Closes the gaps and, unless they were many, makes room for twice as many items.
template <class Key, class Item>
void OrderedTable<Key, Item>::Rebuild() {
    std::erase_if(m_Slots, [](const Slot& slot) { return !slot.item; });
    m_First = 0;
    std::size_t size = 8;
    while (size < m_Count * 3 + 8)
        size *= 2;
    m_Entries.assign(size, 0);
    for (std::size_t i = 0; i < m_Slots.size(); ++i) {
        std::size_t entry = Home(m_Slots[i].hash);
        while (m_Entries[entry])
            entry = Next(entry);
        m_Entries[entry] = static_cast<std::uint32_t>(i + 1);
    }
}

}  // namespace halcyon
