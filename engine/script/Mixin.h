#pragma once

#include "engine/script/Invoke.h"

// For the description of a class that names member functions of a second base that is no Object. They are
// called through that base: the sanitizer takes a call through `Object` for one on the wrong kind of object.
namespace halcyon {

template <class C, class Base, class F>
struct MixinMethod {
    F Base::*method;
};

template <class C, class Base, class F>
struct Invoker<MixinMethod<C, Base, F>> : Invoker<F Base::*> {
    static int Call(const Member& member, void* self, ScriptStack& stack) {
        Base* base = static_cast<C*>(static_cast<Object*>(self));
        return Invoker<F Base::*>::Call(member, base, stack);
    }
};

template <class C, class Base>
constexpr bool kIsQuestion<MixinMethod<C, Base, bool() const>> = true;

template <class C, class Base>
concept MixesIn = std::is_base_of_v<Object, C> && !std::is_base_of_v<Object, Base>;

template <class C, class R, class D, class... A>
requires MixesIn<C, D>
auto Shared(R (D::*method)(A...)) {
    return MixinMethod<C, D, R(A...)>{method};
}
template <class C, class R, class D, class... A>
requires MixesIn<C, D>
auto Shared(R (D::*method)(A...) const) {
    return MixinMethod<C, D, R(A...) const>{method};
}

}  // namespace halcyon
