#pragma once

#include "engine/core/OrderedTable.h"

namespace halcyon {

/// A map that is walked in the order its keys were added. Look-ups cost as much as in a hash map; texts are
/// found by std::string_view. Erasing while walking is allowed, adding is not, and adding moves the values.
template <class Key, class Value>
class OrderedMap : public OrderedTable<Key, std::pair<Key, Value>> {
    using Table = OrderedTable<Key, std::pair<Key, Value>>;

public:
    using Table::Table;
    using typename Table::KeyView;

    const Value* Find(KeyView key) const {
        const auto* item = this->FindItem(key);
        return item ? &item->second : nullptr;
    }
    Value* Find(KeyView key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

    /// Adds an empty value where there is none.
    Value& operator[](KeyView key) {
        if (Value* value = Find(key)) return *value;
        return this->AddItem({Key(key), Value()}).second;
    }

    /// False where the key has a value; it stays.
    bool Add(KeyView key, Value value) {
        if (this->Contains(key)) return false;
        this->AddItem({Key(key), std::move(value)});
        return true;
    }
};

/// A set that is walked in the order its keys were added; see OrderedMap.
template <class Key>
class OrderedSet : public OrderedTable<Key, Key> {
    using Table = OrderedTable<Key, Key>;

public:
    using Table::Table;
    using typename Table::KeyView;

    bool Add(KeyView key) {
        if (this->Contains(key)) return false;
        this->AddItem(Key(key));
        return true;
    }
};

}  // namespace halcyon
