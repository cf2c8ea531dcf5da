#include "engine/core/Error.h"
#include "engine/object/Callback.h"
#include "engine/object/ClassBuilder.h"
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

namespace {

bool IsWhole(const Value& value) {
    return value.GetKind() <= Value::Kind::UInt64;
}
/// Orders whole numbers of all widths: those below 0 first, then by their bits.
std::pair<bool, std::uint64_t> RankOf(const Value& number) {
    if (number.GetKind() == Value::Kind::UInt64) return {true, number.ToUInt64()};
    return {number.ToInt64() >= 0, std::uint64_t(number.ToInt64())};
}

bool IsSmaller(const Value& a, const Value& b) {
    if (a.IsNumber() && b.IsNumber())
        return IsWhole(a) && IsWhole(b) ? RankOf(a) < RankOf(b) : a.ToDouble() < b.ToDouble();
    if (a.IsText() && b.IsText()) return a.ToText() < b.ToText();
    if (auto* table = a.As<ScriptTable>())
        if (Ptr<ScriptFunction> compare = table->GetFunction("CompareTo"))
            return compare->Call<int>(a, b) < 0;
    throw Error("Without an order: \"" + a.ToString() + "\" and \"" + b.ToString() + "\"");
}

/// The comparison may be a script that changes the queue, so places are checked and elements are copied.
bool SwapIfSmaller(ValueList& heap, int lower, int upper) {
    const Value a = heap.At(lower), b = heap.At(upper);
    if (!IsSmaller(a, b)) return false;
    heap.SetAt(lower, b);
    heap.SetAt(upper, a);
    return true;
}

}  // namespace

void PriorityQueue::Enqueue(const Value& element) {
    m_Heap->items.push_back(element);
    for (int i = m_Heap->GetCount() - 1; i > 0 && SwapIfSmaller(*m_Heap, i, (i - 1) / 2);)
        i = (i - 1) / 2;
}

Value PriorityQueue::Dequeue() {
    std::vector<Value>& items = m_Heap->items;
    if (items.empty()) throw Error("PriorityQueue is empty.");
    const Value smallest = std::exchange(items.front(), items.back());
    items.pop_back();
    for (int i = 0, child; (child = 2 * i + 1) < m_Heap->GetCount(); i = child) {
        const bool hasRight = child + 1 < m_Heap->GetCount();
        if (hasRight && IsSmaller(Value(m_Heap->At(child + 1)), Value(m_Heap->At(child)))) ++child;
        if (!SwapIfSmaller(*m_Heap, child, i)) break;
    }
    return smallest;
}

Value PriorityQueue::GetTop() const {
    if (IsEmpty()) throw Error("Queue Is Empty!!!");
    return m_Heap->items.front();
}

Callback<Value()> PriorityQueue::GetEnumerator() const {
    return
        [heap = m_Heap, next = 0]() mutable { return next < heap->GetCount() ? heap->At(next++) : Value(); };
}

HALCYON_DESCRIBE(PriorityQueue) {
    type.Constructor<>()
        .Method("Enqueue", &PriorityQueue::Enqueue)
        .Method("Dequeue", &PriorityQueue::Dequeue)
        .Method("GetTop", &PriorityQueue::GetTop)
        .Method("IsEmpty", &PriorityQueue::IsEmpty)
        .Method("Clear", &PriorityQueue::Clear)
        .Method("GetHeap", &PriorityQueue::GetHeap)
        .Method("GetEnumerator", &PriorityQueue::GetEnumerator);
}

}  // namespace halcyon
