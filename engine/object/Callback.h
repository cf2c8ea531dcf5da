#pragma once

#include <cstddef>
#include <cstring>
#include <type_traits>
#include <utility>

#include "engine/object/Ptr.h"
#include "engine/object/Ref.h"

namespace halcyon {

/// The part of a callback that does not depend on its signature: whom it is bound to, and what it does there.
///
/// Two callbacks are equal when both are equal: the same object and operation, or the same script function.
/// That is what lets a listener be removed by handing in the same callback again.
class CallbackBase {
public:
    CallbackBase() = default;
    CallbackBase(const CallbackBase& other);
    CallbackBase(CallbackBase&& other) noexcept;
    CallbackBase& operator=(CallbackBase other) noexcept;
    ~CallbackBase() {
        if (m_Held) m_Held->RemoveHolder();
    }

    /// Set, and not bound to something that has gone.
    explicit operator bool() const { return m_Invoke && !IsOrphan(); }
    /// Bound to a component that has gone: it will never do anything again.
    bool IsOrphan() const { return m_BoundWeakly && !m_Target; }
    bool operator==(const CallbackBase& other) const;
    std::size_t Hash() const;

    /// The script function behind it, or nothing.
    Counted* GetHeld() const { return m_Held; }

protected:
    using AnyFunction = void (*)();
    static constexpr std::size_t kOperationSize = 16;  // a pointer to a member, or two captured pointers

    template <class Operation>
    void Store(const Operation& operation) {
        static_assert(sizeof(Operation) <= kOperationSize);
        std::memcpy(m_Operation, &operation, sizeof operation);
    }
    template <class Operation>
    const Operation& Load() const {
        return *reinterpret_cast<const Operation*>(m_Operation);
    }
    void Hold(Counted* object);
    /// What a weak callback must keep while it runs: it may be the end of its own target.
    Counted* GetCountedTarget() const {
        Object* target = m_BoundWeakly ? m_Target.Target() : nullptr;
        return target && target->IsCounted() ? static_cast<Counted*>(target) : nullptr;
    }

    AnyFunction m_Invoke = nullptr;
    alignas(void*) std::byte m_Operation[kOperationSize] = {};
    Ref<Object> m_Target;       // weak: scene objects, components, and what is ReleasedByOwner
    Counted* m_Held = nullptr;  // strong: counted objects, boxed functors, script functions
    bool m_BoundWeakly = false;
};

/// A functor too large to stand in the callback itself. Its copies are equal because they share the box.
template <class F>
class FunctorBox final : public Counted {
public:
    explicit FunctorBox(F functor) : function(std::move(functor)) {}
    F function;
};

template <class M>
concept MethodPointer = std::is_member_function_pointer_v<M>;
template <class F, class R, class... A>
concept CallableAs = std::is_invocable_r_v<R, F&, A...> && !std::is_base_of_v<CallbackBase, F>;

/// A counted class whose objects somebody releases says `using ReleasedByOwner = void`. Callbacks that are
/// bound to them do not keep them.
template <class C>
concept ReleasedByOwner = requires {
    typename C::ReleasedByOwner;
};

template <class Signature>
class Callback;

/// A copyable function value with identity (see CallbackBase). It costs no allocation for a member function
/// and for lambdas that capture up to two pointers or whole numbers.
///
///     Callback<void(int)> a(this, &XSlider::OnMoved);   // weak when `this` is a component
///     Callback<void(int)> b([x](int) { ... });
///     Callback<void(int)> c(owner, [=](int) { ... });   // ends with its owner
template <class R, class... A>
class Callback<R(A...)> : public CallbackBase {
public:
    using Result = R;

    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class C, MethodPointer M>
    Callback(C* object, M method) {
        Bind(object);
        Store(method);
        m_Invoke = Erase(+[](const Callback& self, A... args) -> R {
            return (static_cast<C*>(self.BoundObject())->*self.template Load<M>())(std::forward<A>(args)...);
        });
    }

    template <CallableAs<R, A...> F>
    Callback(F function) {
        SetFunctor(std::move(function));
    }

    template <ObjectClass C, CallableAs<R, A...> F>
    Callback(C* owner, F function) {
        Bind(owner);
        if (m_Held) {  // a counted owner takes the place of the box
            Ptr<Counted> keep(m_Held);
            SetFunctor([keep, function](A... args) -> R { return function(std::forward<A>(args)...); });
        } else {
            SetFunctor(std::move(function));
        }
    }

    /// Does nothing and answers the default of its kind when it is empty or its component has gone. The
    /// callback may clear the slot it stands in, or destroy its owner, while it runs.
    R operator()(A... args) const {
        if (!*this) return R();
        Callback copy(*this);
        const Ptr<Counted> target(GetCountedTarget());
        return reinterpret_cast<R (*)(const Callback&, A...)>(copy.m_Invoke)(copy, std::forward<A>(args)...);
    }

    /// For the script bridge: a callback whose held object does the work.
    static Callback FromHeld(Counted* object, R (*invoke)(const Callback&, A...)) {
        Callback callback;
        if (!object) return callback;
        callback.Hold(object);
        callback.m_Invoke = Erase(invoke);
        return callback;
    }

private:
    static AnyFunction Erase(R (*invoke)(const Callback&, A...)) {
        return reinterpret_cast<AnyFunction>(invoke);
    }

    template <class C>
    void Bind(C* object) {
        if constexpr (std::is_base_of_v<Counted, C> && !ReleasedByOwner<C>) {
            Hold(object);
        } else {
            m_Target = Ref<Object>(object);
            m_BoundWeakly = true;
        }
    }
    Object* BoundObject() const { return m_Held ? m_Held : m_Target.Target(); }

    template <class F>
    void SetFunctor(F function) {
        constexpr bool isEmpty = std::is_empty_v<F>;
        if constexpr (isEmpty || (sizeof(F) <= kOperationSize && std::is_trivially_copyable_v<F> &&
                                  std::has_unique_object_representations_v<F>)) {
            if constexpr (!isEmpty) Store(function);  // equal ones have equal bytes
            m_Invoke = Erase(+[](const Callback& self, A... args) -> R {
                return const_cast<F&>(self.template Load<F>())(std::forward<A>(args)...);
            });
        } else {
            Hold(new FunctorBox<F>(std::move(function)));
            m_Invoke = Erase(+[](const Callback& self, A... args) -> R {
                return static_cast<FunctorBox<F>*>(self.m_Held)->function(std::forward<A>(args)...);
            });
        }
    }
};

template <class Operator>
struct LambdaSignature;
template <class R, class F, class... A>
struct LambdaSignature<R (F::*)(A...) const> {
    using Type = R(A...);
};

/// Callback([](int x) { ... }) knows its signature.
template <class R, class... A>
Callback(R (*)(A...)) -> Callback<R(A...)>;
template <class F>
Callback(F) -> Callback<typename LambdaSignature<decltype(&F::operator())>::Type>;

}  // namespace halcyon
