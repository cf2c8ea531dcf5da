#pragma once

#include <vector>

#include "engine/object/Callback.h"

namespace halcyon {

/// Counts the callbacks in all chains; see LiveObjects.h.
struct ChainLink {
    ChainLink() noexcept { ++s_Count; }
    ChainLink(const ChainLink&) noexcept : ChainLink() {}
    ChainLink& operator=(const ChainLink&) = default;
    ~ChainLink() { --s_Count; }

    static inline int s_Count = 0;
};

/// An ordered chain of callbacks. A running pass sees the chain it started with: what is removed meanwhile
/// still runs once, what is added waits for the next pass, and callbacks of dead components are skipped.
///
/// Whether adding twice counts once or twice is the caller's choice: ask `Contains` first.
template <class... A>
class CallbackChain {
public:
    using Function = Callback<void(A...)>;

    void Add(Function callback) {
        if (!callback) return;
        Change();
        m_List->items.emplace_back(std::move(callback));
    }

    /// Removes the last occurrence.
    void Remove(const Function& callback) {
        if (!Contains(callback)) return;
        Change();
        auto& items = m_List->items;
        for (std::size_t i = items.size(); i-- > 0;)
            if (items[i] == callback) {
                items.erase(items.begin() + i);
                return;
            }
    }

    bool Contains(const Function& callback) const {
        if (m_List)
            for (const Function& item : m_List->items)
                if (item == callback) return true;
        return false;
    }

    template <class Condition>
    void RemoveIf(const Condition& condition) {
        if (!m_List) return;
        Change();
        std::erase_if(m_List->items, condition);
    }
    void Clear() { m_List = nullptr; }
    bool IsEmpty() const { return GetCount() == 0; }
    int GetCount() const { return m_List ? int(m_List->items.size()) : 0; }
    explicit operator bool() const { return !IsEmpty(); }

    /// Catches nothing: an exception ends the pass and reaches the caller.
    template <class... B>
    void operator()(const B&... args) const {
        ForEach([&](const Function& callback) { callback(args...); });
    }
    /// A pass that calls in its own way.
    template <class Visit>
    void ForEach(const Visit& visit) const {
        if (!m_List) return;
        Ptr<List> pass = m_List;
        for (const Function& callback : pass->items)
            visit(callback);
    }

private:
    struct Link final : Function, ChainLink {
        explicit Link(Function&& callback) : Function(std::move(callback)) {}
    };
    struct List final : Counted {
        std::vector<Link> items;
    };

    /// Before a change: copies the list if a pass holds it, and drops the callbacks of dead components.
    void Change() {
        if (!m_List) {
            m_List = Make<List>();
        } else if (m_List->GetHolderCount() > 1) {
            Ptr<List> copy = Make<List>();
            copy->items = m_List->items;
            m_List = copy;
        }
        std::erase_if(m_List->items, [](const Function& item) { return item.IsOrphan(); });
    }

    Ptr<List> m_List;
};

}  // namespace halcyon
