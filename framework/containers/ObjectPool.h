#pragma once

#include <functional>

#include "engine/core/OrderedMap.h"
#include "engine/object/Callback.h"
#include "engine/object/ValueList.h"

namespace halcyon {

/// Things that are used again and again. The one released last is handed out first.
class ObjectPool final : public Counted {
    HALCYON_CLASS(ObjectPool, Counted)
public:
    using Action = Callback<void(const Value& element)>;
    explicit ObjectPool(Action onGet = {}, Action onRelease = {})
        : m_OnGet(std::move(onGet)), m_OnRelease(std::move(onRelease)) {}

    Value Get(const std::function<Value()>& create);
    /// Nothing is refused, and so is the one that was released last.
    void Release(const Value& element);

    int GetCountAll() const { return m_CountAll; }  ///< made by this pool
    int GetCountActive() const { return m_CountAll - GetCountInactive(); }
    int GetCountInactive() const { return int(m_Idle.size()); }

private:
    std::vector<Value> m_Idle;
    const Action m_OnGet, m_OnRelease;
    int m_CountAll = 0;
};

/// An ObjectPool for each class.
class ObjectPoolMax final : public Counted {
    HALCYON_CLASS(ObjectPoolMax, Counted)
public:
    explicit ObjectPoolMax(ObjectPool::Action onGet = {}, ObjectPool::Action onRelease = {})
        : m_OnGet(std::move(onGet)), m_OnRelease(std::move(onRelease)) {}

    Value Get(const Type* type);
    void Release(const Value& element);  ///< its class must have been asked for before

    int GetCountAll() const { return Sum(&ObjectPool::GetCountAll); }
    int GetCountActive() const { return Sum(&ObjectPool::GetCountActive); }
    int GetCountInactive() const { return Sum(&ObjectPool::GetCountInactive); }
    int GetCountType() const { return int(m_Pools.Size()); }

private:
    int Sum(int (ObjectPool::*count)() const) const;

    OrderedMap<const Type*, Ptr<ObjectPool>> m_Pools;
    const ObjectPool::Action m_OnGet, m_OnRelease;
};

/// Lists for a short use. They come empty.
class ListPool {
    HALCYON_PLAIN(ListPool)

    static Ptr<ValueList> Get();
    static void Release(const Ptr<ValueList>& list);  ///< a read-only one is an Error
};

}  // namespace halcyon
