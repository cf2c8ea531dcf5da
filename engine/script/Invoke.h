#pragma once

#include "engine/script/ConvertList.h"

// From a script's call to the member it names: one piece of code for each signature, not for each member.
namespace halcyon {

/// What a destroyed object answers: the default of the result's kind.
template <class R>
int AnswerNothing([[maybe_unused]] ScriptStack& stack) {
    if constexpr (std::is_void_v<R>) {
        return 0;
    } else {
        if constexpr (std::is_default_constructible_v<R>)
            ScriptConvert<R>::Push(stack, R());
        else
            stack.PushNothing();
        return 1;
    }
}

/// How a stored callee of type F is called. `self` is the Object or the record.
template <class F>
struct Invoker;

template <class R, class C, class... A>
struct Invoker<R (C::*)(A...)> : Signature<R, A...> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        return Signature<R, A...>::Call(stack, member.GetCallee<R (C::*)(A...)>(), static_cast<C*>(self));
    }
};
template <class R, class C, class... A>
struct Invoker<R (C::*)(A...) const> : Signature<R, A...> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        return Signature<R, A...>::Call(stack, member.GetCallee<R (C::*)(A...) const>(),
                                        static_cast<const C*>(self));
    }
};
template <class R, class... A>
struct Invoker<R (*)(A...)> : Signature<R, A...> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        return Signature<R, A...>::Call(stack, member.GetCallee<R (*)(A...)>(), self);
    }
};

/// Public fields: of an object (C is then Object), of a record, or static.
template <class C, class T>
struct FieldGetter {
    T C::*field;
};
template <class C, class T>
struct FieldSetter {
    T C::*field;
};
template <class T>
struct VariableGetter {
    T* variable;
};
template <class T>
struct VariableSetter {
    T* variable;
};
template <class C, class T>
struct Invoker<FieldGetter<C, T>> : Signature<T> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        ScriptConvert<std::remove_cv_t<T>>::Push(stack, static_cast<C*>(self)->*member.GetCallee<T C::*>());
        return 1;
    }
};
template <class C, class T>
struct Invoker<FieldSetter<C, T>> : Signature<void, T> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        static_cast<C*>(self)->*member.GetCallee<T C::*>() = ScriptConvert<T>::Read(stack, 0);
        return 0;
    }
};
template <class T>
struct Invoker<VariableGetter<T>> : Signature<T> {
    static int Call(const Member& member, void*, ScriptStack& stack) {
        ScriptConvert<std::remove_cv_t<T>>::Push(stack, *member.GetCallee<T*>());
        return 1;
    }
};
template <class T>
struct Invoker<VariableSetter<T>> : Signature<void, T> {
    static int Call(const Member& member, void*, ScriptStack& stack) {
        *member.GetCallee<T*>() = ScriptConvert<T>::Read(stack, 0);
        return 0;
    }
};
/// Reading an event gives the way to its listeners.
template <class... A>
ScriptEvent EventOf(const Member& member, void* self) {
    auto* owner = static_cast<Object*>(self);
    return {owner, &(owner->*member.GetCallee<CallbackChain<A...> Object::*>())};
}
template <class... A>
ScriptEvent EventOf(const Member& member) {
    return {nullptr, member.GetCallee<CallbackChain<A...>*>()};
}
template <class... A>
struct EventGetter : Signature<ScriptEvent> {
    static constexpr ParameterKinds kEvent{ParameterKinds::Set(ArgumentKind::Record), 0, &TypeOf<ScriptEvent>,
                                           &Signature<void, A...>::kKinds};
    static constexpr CallKinds kKinds{nullptr, 0, &kEvent, 1, false};
};
template <class... A>
struct Invoker<FieldGetter<Object, CallbackChain<A...>>> : EventGetter<A...> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        ScriptConvert<ScriptEvent>::Push(stack, EventOf<A...>(member, self));
        return 1;
    }
};
template <class... A>
struct Invoker<FieldSetter<Object, CallbackChain<A...>>> : Signature<void, CallbackChain<A...>> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        EventOf<A...>(member, self).Set(stack);
        return 0;
    }
};
template <class... A>
struct Invoker<VariableGetter<CallbackChain<A...>>> : EventGetter<A...> {
    static int Call(const Member& member, void*, ScriptStack& stack) {
        ScriptConvert<ScriptEvent>::Push(stack, EventOf<A...>(member));
        return 1;
    }
};
template <class... A>
struct Invoker<VariableSetter<CallbackChain<A...>>> : Signature<void, CallbackChain<A...>> {
    static int Call(const Member& member, void*, ScriptStack& stack) {
        EventOf<A...>(member).Set(stack);
        return 0;
    }
};

/// Members of all object classes are called through `Object`, so that equal signatures share their code.
template <class C>
using CallRoot = std::conditional_t<std::is_base_of_v<Object, C>, Object, C>;

/// A getter that is no member function of the class.
template <class C, class R>
struct ObjectGetter {
    R (*function)(C& object);
};
template <class C, class R>
struct Invoker<ObjectGetter<C, R>> : Signature<R> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        C& object = *static_cast<C*>(static_cast<CallRoot<C>*>(self));
        const auto function = member.GetCallee<R (*)(C&)>();
        return Signature<R>::Call(
            stack, [&] { return function(object); }, self);
    }
};

/// A member function that does nothing but answer yes or no.
template <class F>
constexpr bool kIsQuestion = false;
template <class C>
constexpr bool kIsQuestion<bool (C::*)() const> = true;

template <class F>
constexpr CallShape kCallShape{Invoker<F>::kKinds, &Invoker<F>::Call,
                               &AnswerNothing<typename Invoker<F>::Result>, kIsQuestion<F>};

/// A member function of C, also an inherited one, as it is called.
template <class C, class R, class D, class... A>
auto Shared(R (D::*method)(A...)) {
    return static_cast<R (CallRoot<C>::*)(A...)>(static_cast<R (C::*)(A...)>(method));
}
template <class C, class R, class D, class... A>
auto Shared(R (D::*method)(A...) const) {
    return static_cast<R (CallRoot<C>::*)(A...) const>(static_cast<R (C::*)(A...) const>(method));
}
template <class C, class R, class... A>
auto Shared(R (*function)(A...)) {
    return function;
}

/// How a class constructor is called: objects come back by handle, records by value.
template <class C, class... A>
auto Construct(A... args) {
    if constexpr (std::is_base_of_v<Object, C>)
        return Make<C>(std::forward<A>(args)...);
    else
        return C{std::forward<A>(args)...};
}

}  // namespace halcyon
