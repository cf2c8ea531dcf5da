#include "framework/containers/BetterList.h"

#include <algorithm>

#include "engine/core/Count.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

constexpr int kSmallestBuffer = 32;

/// Unlike those of the standard library it stands any order, also one that contradicts itself.
template <class IsBefore>
void StableSort(Value* begin, Value* end, const IsBefore& isBefore) {
    if (end - begin < 2) return;
    Value* middle = begin + (end - begin) / 2;
    StableSort(begin, middle, isBefore);
    StableSort(middle, end, isBefore);
    std::inplace_merge(begin, middle, end, isBefore);
}

}  // namespace

ValueList& BetterList::Slots() const {
    if (!m_Buffer) throw Error("The list has no buffer yet");
    return *m_Buffer;
}

Value& BetterList::Grow() {
    if (!m_Buffer) m_Buffer = Make<ValueList>();
    if (m_Size == m_Buffer->GetCount()) m_Buffer->items.resize(std::max(m_Size * 2, kSmallestBuffer));
    return m_Buffer->items[m_Size++];
}

void BetterList::SetSize(int size) {
    size = SoundCount(size);
    while (m_Size < size)
        Grow() = {};
    m_Size = size;
}

void BetterList::Add(const Value& item) {
    const Value kept = item;  // it may be one of ours
    Grow() = kept;
}

void BetterList::Insert(int index, const Value& item) {
    const int size = m_Size;
    Add(item);
    if (index < 0 || index >= size) return;
    Value* items = m_Buffer->items.data();
    std::rotate(items + index, items + size, items + size + 1);
}

int BetterList::IndexOf(const Value& item) const {
    for (int i = 0; i < m_Size; ++i)
        if (m_Buffer->items[i] == item) return i;
    return -1;
}

bool BetterList::Remove(const Value& item) {
    const int index = IndexOf(item);
    RemoveAt(index);
    return index >= 0;
}

void BetterList::RemoveAt(int index) {
    if (index < 0 || index >= m_Size) return;
    Value* items = m_Buffer->items.data();
    std::rotate(items + index, items + index + 1, items + m_Size);
    Pop();
}

Value BetterList::Pop() {
    return m_Size > 0 ? std::exchange(m_Buffer->items[--m_Size], {}) : Value();
}

void BetterList::Release() {
    m_Buffer = nullptr;
    m_Size = 0;
}

void BetterList::Trim() {
    if (m_Size == 0) return Release();
    m_Buffer->items.resize(m_Size);
}

Ptr<ValueList> BetterList::ToArray() {
    Trim();
    return m_Buffer;
}

Callback<Value()> BetterList::GetEnumerator() {
    return [list = Ptr<BetterList>(this), next = 0]() mutable {
        return next < list->GetSize() ? list->GetAt(next++) : Value();
    };
}

void BetterList::Sort(const Comparison& compare) {
    if (m_Size < 2) return;
    // Sorted aside: the comparison may be a script that changes the list.
    std::vector<Value> sorted(m_Buffer->items.begin(), m_Buffer->items.begin() + m_Size);
    StableSort(sorted.data(), sorted.data() + sorted.size(),
               [&](const Value& a, const Value& b) { return compare(b, a) > 0; });
    if (m_Size == int(sorted.size())) std::ranges::move(sorted, m_Buffer->items.begin());
}

HALCYON_DESCRIBE(BetterList) {
    type.Constructor<>()
        .Property("size", &BetterList::GetSize, &BetterList::SetSize)
        .Property("buffer", &BetterList::GetBuffer)
        .Method("__len", &BetterList::GetSize)
        .Method("__index", &BetterList::GetAt)
        .Method("__newindex", &BetterList::SetAt)
        .Method("Add", &BetterList::Add)
        .Method("Insert", &BetterList::Insert)
        .Method("Contains", &BetterList::Contains)
        .Method("IndexOf", &BetterList::IndexOf)
        .Method("Remove", &BetterList::Remove)
        .Method("RemoveAt", &BetterList::RemoveAt)
        .Method("Pop", &BetterList::Pop)
        .Method("Clear", &BetterList::Clear)
        .Method("Release", &BetterList::Release)
        .Method("SetSize", &BetterList::SetSize)
        .Method("Trim", &BetterList::Trim)
        .Method("ToArray", &BetterList::ToArray)
        .Method("Sort", &BetterList::Sort)
        .Method("GetEnumerator", &BetterList::GetEnumerator);
}

}  // namespace halcyon
