#pragma once

#include <vector>

#include "engine/object/ItemList.h"
#include "engine/object/Type.h"

namespace halcyon {

/// An Error unless a list of so many items has this one.
void CheckIndex(int index, int count);

/// A list that everybody who holds it sees change, unless it is read-only. Scripts read it from index 0 on.
class ValueList final : public Counted, public ItemList {
    HALCYON_CLASS(ValueList, Counted)
public:
    enum Access { Writable, ReadOnly };  ///< for scripts

    ValueList() = default;
    explicit ValueList(std::vector<Value> items, Access access = Writable)
        : items(std::move(items)), m_Access(access) {}

    int GetCount() const { return int(items.size()); }
    const Value& At(int index) const;  ///< outside the list: an Error
    void SetAt(int index, Value item);
    void Add(const Value& item) override;
    std::vector<Value> GetItems() override { return items; }
    bool Contains(const Value& item) const;
    bool Remove(const Value& item);  ///< the first one; false when there is none
    void Clear() override;

    std::vector<Value> items;

private:
    void CheckWritable() const;
    const Access m_Access = Writable;
};

}  // namespace halcyon
