#pragma once

#include <functional>
#include <type_traits>

#include "engine/object/Nothing.h"
#include "engine/object/Object.h"

namespace halcyon {

inline ObjectSlot g_NoObject;

/// A handle to something that can be destroyed while others still hold it: a scene object, a component, or an
/// interface that a component implements.
///
/// A destroyed target reads as nothing. The members of SceneObject, Transform and Component itself then do
/// nothing and answer the default of their kind; before any other call, test the handle. Two handles are
/// equal when they reach the same target or none. As a map key a handle keeps its place also after its target
/// has died.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) { Point(target); }
    template <CountsAs<T> U>
    Ref(const Ref<U>& other) {
        if constexpr (std::is_base_of_v<Object, T>)
            m_Slot = other.m_Slot, m_Generation = other.m_Generation;
        else
            Point(other.Get());
    }

    T* Get() const {
        Object* object = Target();
        if constexpr (std::is_base_of_v<Object, T>)
            return static_cast<T*>(object);
        else
            return object ? dynamic_cast<T*>(object) : nullptr;
    }
    Object* Target() const { return m_Slot->generation == m_Generation ? m_Slot->object : nullptr; }

    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = Get();
        if (!target) [[unlikely]]
            return Nothing<T>();
        return *target;
    }
    explicit operator bool() const { return Target() != nullptr; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Target() == other.Target();
    }
    bool operator==(std::nullptr_t) const { return !Target(); }
    bool operator==(const Object* other) const { return Target() == other; }

    /// The target as a class below T, or nothing.
    template <class U>
    Ref<U> As() const {
        return dynamic_cast<U*>(Get());
    }

private:
    template <class U>
    friend class Ref;
    friend struct std::hash<Ref<T>>;
    friend struct std::equal_to<Ref<T>>;
    friend struct std::less<Ref<T>>;

    template <class U>
    void Point(U* target) {
        if (!target) return;
        Object* object;
        if constexpr (std::is_base_of_v<Object, T>)
            object = target;
        else
            object = dynamic_cast<Object*>(target);
        m_Slot = object->GetSlot();
        m_Generation = m_Slot->generation;
    }

    ObjectSlot* m_Slot = &g_NoObject;
    std::uint32_t m_Generation = 0;
};

}  // namespace halcyon

// Keys compare by what the handle was made for, dead or alive.
template <class T>
struct std::hash<halcyon::Ref<T>> {
    std::size_t operator()(const halcyon::Ref<T>& r) const {
        return std::hash<void*>()(r.m_Slot) ^ (std::size_t(r.m_Generation) * 0x9E3779B97F4A7C15ull);
    }
};
template <class T>
struct std::equal_to<halcyon::Ref<T>> {
    bool operator()(const halcyon::Ref<T>& a, const halcyon::Ref<T>& b) const {
        return a.m_Slot == b.m_Slot && a.m_Generation == b.m_Generation;
    }
};
template <class T>
struct std::less<halcyon::Ref<T>> {
    bool operator()(const halcyon::Ref<T>& a, const halcyon::Ref<T>& b) const {
        return a.m_Slot != b.m_Slot ? std::less<>()(a.m_Slot, b.m_Slot) : a.m_Generation < b.m_Generation;
    }
};
