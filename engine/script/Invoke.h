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
struct Invoker<FieldGetter<Object, CallbackChain<A...>>> : Signature<ScriptEvent> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        auto* owner = static_cast<Object*>(self);
        ScriptEvent event(owner, &(owner->*member.GetCallee<CallbackChain<A...> Object::*>()));
        ScriptConvert<ScriptEvent>::Push(stack, event);
        return 1;
    }
};
template <class... A>
struct Invoker<VariableGetter<CallbackChain<A...>>> : Signature<ScriptEvent> {
    static int Call(const Member& member, void*, ScriptStack& stack) {
        ScriptConvert<ScriptEvent>::Push(stack,
                                         ScriptEvent(nullptr, member.GetCallee<CallbackChain<A...>*>()));
        return 1;
    }
};

template <class F>
constexpr CallShape kCallShape{&Invoker<F>::Call, &AnswerNothing<typename Invoker<F>::Result>,
                               Invoker<F>::kParameters.kinds, Invoker<F>::kParameters.count};

/// Members of all object classes are called through `Object`, so that equal signatures share their code.
template <class C>
using CallRoot = std::conditional_t<std::is_base_of_v<Object, C>, Object, C>;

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
