#pragma once

#include <cstddef>
#include <vector>

namespace halcyon {

/// The components or transforms of a walk that runs hooks, which may add, move and destroy any of them. What
/// has died meanwhile is skipped (its memory stays until the end of the frame); what is added is not visited.
///
/// Snapshots are local variables, filled before they are walked. They share a stack and so allocate nothing.
template <class T>
class Snapshot {
public:
    Snapshot() = default;
    template <class List>
    explicit Snapshot(const List& items) {
        Add(items);
    }
    ~Snapshot() { m_Stack.resize(m_Begin); }
    Snapshot(const Snapshot&) = delete;
    Snapshot& operator=(const Snapshot&) = delete;

    void Add(T* item) { m_Stack.push_back(item); }
    template <class List>
    void Add(const List& items) {
        m_Stack.insert(m_Stack.end(), items.begin(), items.end());
    }

    template <class Visit>
    void ForEach(const Visit& visit) const {
        for (std::size_t i = m_Begin, end = m_Stack.size(); i < end; ++i)
            if (T* item = m_Stack[i]; !item->IsGone()) visit(*item);
    }

private:
    static std::vector<T*>& SharedStack() {
        static auto& stack = *new std::vector<T*>;
        return stack;
    }

    std::vector<T*>& m_Stack = SharedStack();
    const std::size_t m_Begin = m_Stack.size();
};

}  // namespace halcyon
