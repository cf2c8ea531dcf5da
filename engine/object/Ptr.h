#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/object/Nothing.h"
#include "engine/object/Object.h"

namespace halcyon {

/// An object that lives as long as somebody holds it by `Ptr`: assets, states, modules, entities, lists. Main
/// thread only.
class Counted : public Object {
    HALCYON_CLASS(Counted, Object)
public:
    void AddHolder() const {
        AssertMainThread();
        ++m_Holders;
    }
    void RemoveHolder() const {
        AssertMainThread();
        if (--m_Holders == 0) const_cast<Counted*>(this)->OnUnheld();
    }
    int GetHolderCount() const { return m_Holders; }

protected:
    Counted() : Object(true) {}
    /// The last holder has let go.
    virtual void OnUnheld() { delete this; }

private:
#ifdef NDEBUG
    static void AssertMainThread() {}
#else
    static void AssertMainThread();
#endif

    mutable int m_Holders = 0;
};

/// Holds a counted object. A destroyed asset reads as nothing and takes calls harmlessly; a call through an
/// empty pointer to any other class is an error.
template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* object) : m_Object(object && !object->IsGone() ? object : nullptr) { Hold(); }
    Ptr(const Ptr& other) : m_Object(other.m_Object) { Hold(); }
    Ptr(Ptr&& other) noexcept : m_Object(std::exchange(other.m_Object, nullptr)) {}
    template <CountsAs<T> U>
    Ptr(const Ptr<U>& other) : m_Object(other.m_Object) {
        Hold();
    }
    ~Ptr() {
        if (m_Object) m_Object->RemoveHolder();
    }
    Ptr& operator=(Ptr other) noexcept {
        std::swap(m_Object, other.m_Object);
        return *this;
    }

    T* Get() const { return *this ? static_cast<T*>(m_Object) : nullptr; }
    explicit operator bool() const { return m_Object && !m_Object->IsGone(); }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!m_Object) [[unlikely]] {
            if constexpr (requires { typename T::HarmlessWhenMissing; })
                return Nothing<T>();
            else
                ThrowUseOfNothing(typeid(T));
        }
        return *static_cast<T*>(m_Object);
    }

    template <class U>
    bool operator==(const Ptr<U>& other) const {
        return Target() == other.Target();
    }
    bool operator==(std::nullptr_t) const { return !*this; }
    bool operator==(const Object* other) const { return Target() == other; }
    Object* Target() const { return *this ? m_Object : nullptr; }

    template <class U>
    Ptr<U> As() const {
        return dynamic_cast<U*>(Get());
    }

private:
    template <class U>
    friend class Ptr;
    friend struct std::hash<Ptr<T>>;

    void Hold() const {
        if (m_Object) m_Object->AddHolder();
    }

    Counted* m_Object = nullptr;
};

template <class T, class... Args>
Ptr<T> Make(Args&&... args) {
    return Ptr<T>(new T(std::forward<Args>(args)...));
}

}  // namespace halcyon

template <class T>
struct std::hash<halcyon::Ptr<T>> {
    std::size_t operator()(const halcyon::Ptr<T>& p) const { return std::hash<void*>()(p.m_Object); }
};
