#pragma once

#include "engine/object/Callback.h"
#include "engine/object/ValueList.h"

namespace halcyon {

/// Hands out the smallest element first. Numbers and texts have an order; tables have one when they answer
/// a:CompareTo(b) with a number, below 0 for a smaller a.
class PriorityQueue final : public Counted {
    HALCYON_CLASS(PriorityQueue, Counted)
public:
    void Enqueue(const Value& element);
    Value Dequeue();       ///< an empty queue is an Error
    Value GetTop() const;  ///< an empty queue is an Error
    bool IsEmpty() const { return m_Heap->items.empty(); }
    void Clear() { m_Heap->items.clear(); }
    /// The elements as they lie: the children of the one at i stand at 2i + 1 and 2i + 2.
    const Ptr<ValueList>& GetHeap() const { return m_Heap; }
    /// Answers one element after the other as they lie, then nothing.
    Callback<Value()> GetEnumerator() const;

private:
    const Ptr<ValueList> m_Heap = Make<ValueList>();
};

}  // namespace halcyon
