#pragma once

#include "framework/objectpool/PoolManager.h"

namespace halcyon {

/// One take of a pooled object, or of any other, reached by the object or by one of its components. Once the
/// object was given back, the lease reaches nothing, also when somebody else has taken the object since.
template <class T>
class LeaseOf {
public:
    LeaseOf() = default;
    explicit LeaseOf(Ref<T> taken) : m_Taken(taken) {
        const Ref<ReuseGameObject> marker = taken ? taken->template GetComponent<ReuseGameObject>() : nullptr;
        if (!marker || !marker->GetPooled()) return;
        m_Pooled = marker->GetPooled();
        m_TakeNumber = m_Pooled->GetTakeNumber();
    }

    Ref<T> Get() const { return !m_Pooled || m_Pooled->GetTakeNumber() == m_TakeNumber ? m_Taken : nullptr; }
    Ref<T> operator->() const { return Get(); }
    explicit operator bool() const { return bool(Get()); }

    void GiveBack() {
        if (Ref<T> object = Get()) PoolManager::DestroyObject(object);
        *this = {};
    }

private:
    Ref<T> m_Taken;
    Ptr<PooledObject> m_Pooled;
    unsigned m_TakeNumber = 0;
};

using PoolLease = LeaseOf<SceneObject>;

}  // namespace halcyon
