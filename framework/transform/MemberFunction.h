#pragma once

#include "engine/object/Ref.h"

namespace halcyon {

template <auto Member>
struct MemberFunction;
template <class C, class R, class... A, R (C::*Member)(A...)>
struct MemberFunction<Member> {
    static R Call(Ref<C> self, A... arguments) { return ((*self).*Member)(std::forward<A>(arguments)...); }
};
template <class C, class R, class... A, R (C::*Member)(A...) const>
struct MemberFunction<Member> {
    static R Call(Ref<C> self, A... arguments) { return ((*self).*Member)(std::forward<A>(arguments)...); }
};

/// A member function as a static one that takes the object first, for facades that offer it once more.
template <auto Member>
constexpr auto kStatic = &MemberFunction<Member>::Call;

}  // namespace halcyon
