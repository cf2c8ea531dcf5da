#pragma once

#include "framework/modules/ModuleManager.h"

// Operations of one object that others offer as their own, named once:
//
//     static constexpr auto StopSound = kOfModule<&AudioModule::StopSound>;   // void(*)(int playId)
namespace halcyon {

template <class Operation>
struct OperationShape;
template <class T, class R, class... A>
struct OperationShape<R (T::*)(A...)> {
    template <auto operation, auto... otherwise>
    static R CallModule(A... arguments) {
        const Ptr<T> module = Module<T>();
        return module ? (*module.*operation)(std::forward<A>(arguments)...) : R(otherwise...);
    }
    template <auto operation>
    static R CallOn(Ref<T> object, A... arguments) {
        return ((*object).*operation)(std::forward<A>(arguments)...);
    }
    template <auto operation, class Owner>
    static R CallPart(Owner& owner, A... arguments) {
        return (owner.template GetPart<T>().*operation)(std::forward<A>(arguments)...);
    }
};
template <class T, class R, class... A>
struct OperationShape<R (T::*)(A...) const> : OperationShape<R (T::*)(A...)> {};

/// An operation of the game's module of that class. Without the module nothing happens, and the answer is
/// `otherwise`, or the default of its kind.
template <auto operation, auto... otherwise>
constexpr auto kOfModule = &OperationShape<decltype(operation)>::template CallModule<operation, otherwise...>;

/// An operation of any object, which comes first.
template <auto operation>
constexpr auto kStatic = &OperationShape<decltype(operation)>::template CallOn<operation>;

/// An operation of a part that `Owner` has. The owner comes first.
template <class Owner, auto operation>
constexpr auto kPartOf = &OperationShape<decltype(operation)>::template CallPart<operation, Owner>;

}  // namespace halcyon
