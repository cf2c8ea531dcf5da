#pragma once

#include "engine/object/Callback.h"
#include "engine/object/ValueList.h"

namespace halcyon {

/// A growable list whose buffer is open to all. Slots behind the size are spare and may hold old items.
class BetterList final : public Counted {
    HALCYON_CLASS(BetterList, Counted)
public:
    int GetSize() const { return m_Size; }
    /// Larger: with empty items. Smaller: the buffer stays as it is.
    void SetSize(int size);
    const Ptr<ValueList>& GetBuffer() const { return m_Buffer; }  ///< nothing before the first item

    // Any slot of the buffer; outside it: an Error.
    const Value& GetAt(int index) const { return Slots().At(index); }
    void SetAt(int index, const Value& item) { Slots().SetAt(index, item); }

    void Add(const Value& item);
    void Insert(int index, const Value& item);  ///< an index that has no item appends
    int IndexOf(const Value& item) const;       ///< -1: no equal item
    bool Contains(const Value& item) const { return IndexOf(item) >= 0; }
    bool Remove(const Value& item);
    void RemoveAt(int index);  ///< an index that has no item is ignored
    Value Pop();               ///< the last one, or nothing

    void Clear() { m_Size = 0; }
    void Release();
    void Trim();  ///< no spare slots
    /// The buffer itself without spare slots; nothing for an empty list.
    Ptr<ValueList> ToArray();
    /// Answers one item after the other, then nothing: for item in list:GetEnumerator() do
    Callback<Value()> GetEnumerator();

    using Comparison = Callback<int(const Value& a, const Value& b)>;  ///< above 0: a belongs behind b
    void Sort(const Comparison& compare);                              ///< keeps the order of equal items

private:
    ValueList& Slots() const;
    Value& Grow();  ///< by one item

    Ptr<ValueList> m_Buffer;
    int m_Size = 0;
};

}  // namespace halcyon
