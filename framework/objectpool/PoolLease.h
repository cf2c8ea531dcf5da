#pragma once

#include "framework/objectpool/PoolManager.h"

namespace halcyon {

/// One take of a pooled object, or of any other. Once the object was given back, the lease reaches nothing,
/// also when somebody else has taken the object since.
class PoolLease {
public:
    PoolLease() = default;
    explicit PoolLease(Ref<SceneObject> taken) : m_Object(taken) {
        if (taken) m_Marker = taken->GetComponent<ReuseGameObject>();
        if (m_Marker) m_TakeNumber = m_Marker->GetTakeNumber();
    }

    Ref<SceneObject> Get() const {
        return !m_Marker || m_Marker->GetTakeNumber() == m_TakeNumber ? m_Object : nullptr;
    }
    explicit operator bool() const { return bool(Get()); }

    void GiveBack() {
        if (Ref<SceneObject> object = Get()) PoolManager::DestroyObject(object);
        *this = {};
    }

private:
    Ref<SceneObject> m_Object;
    Ref<ReuseGameObject> m_Marker;
    unsigned m_TakeNumber = 0;
};

}  // namespace halcyon
