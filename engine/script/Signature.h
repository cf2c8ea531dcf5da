#pragma once

#include <array>
#include <utility>

#include "engine/script/Convert.h"

// Calling a function of ours with what stands on a script's stack. There are thousands of signatures, and
// each gets its own piece of this code, so the common way is one expression that leaves the compiler nothing
// to do.
namespace halcyon {

/// A parameter that takes an argument and is done with it: a value or a constant reference.
template <class P>
struct Parameter {
    using Plain = std::remove_cvref_t<P>;
    /// Any other reference gives the argument back as a further result.
    static constexpr bool kReturns =
        std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>;
    static constexpr ParameterKinds kKinds = ScriptConvert<Plain>::kKinds;
    static Plain Read(ScriptStack& stack, int index) { return ScriptConvert<Plain>::Read(stack, index); }
};
/// An object that must be there.
template <ObjectClass T>
struct Parameter<T&> {
    static constexpr bool kReturns = false;
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Object), 0,
                                           &TypeOf<std::remove_const_t<T>>};
    static T& Read(ScriptStack& stack, int index) {
        const Type& type = TypeOf<std::remove_const_t<T>>();
        Object* object = stack.ReadObject(index, type);
        if (!object) ThrowBadArgument(stack, index, type.GetName());
        return *static_cast<T*>(object);
    }
};
/// A pointer to a plain value (`float* x`) takes no argument and only gives a result.
template <class T>
concept OutValue = !ObjectClass<T> && !std::is_const_v<T>;
template <OutValue T>
struct Parameter<T*> {
    static constexpr bool kReturns = true;
    static constexpr ParameterKinds kKinds{};
};
/// For functions whose arguments or results are of any number and kind: what they push are the results.
template <>
struct Parameter<ScriptStack&> {
    static constexpr bool kReturns = true;
    static constexpr ParameterKinds kKinds{};
};

/// What a script gets of a result, or of a parameter that gives something back.
template <class R>
constexpr ParameterKinds ResultKinds() {
    using T = std::remove_cvref_t<R>;
    if constexpr (std::is_void_v<T> || std::is_same_v<T, ScriptStack>)
        return {};
    else if constexpr (requires { ScriptConvert<T>::kKinds; })
        return ScriptConvert<T>::kKinds;
    else
        return ScriptConvert<Value>::kKinds;
}
template <class P>
constexpr ParameterKinds ReturnKinds() {
    if constexpr (Parameter<P>::kReturns)
        return ResultKinds<std::remove_pointer_t<P>>();
    else
        return {};
}

/// The parameters of one signature as scripts see them: those that take an argument. Or its results.
template <std::size_t N>
struct ParameterList {
    explicit constexpr ParameterList(const std::array<ParameterKinds, N>& all) {
        for (std::size_t i = 0; i < N; ++i) {
            places[i] = count;
            if (all[i].exact | all[i].converted) kinds[count++] = all[i];
        }
    }
    ParameterKinds kinds[N + 1];
    int places[N + 1]{};  ///< which argument each parameter takes
    int count = 0;
};

/// One argument of a call that gives something back.
template <class P>
struct Argument {
    Argument(ScriptStack& stack, int index) : value(Parameter<P>::Read(stack, index)) {}
    P Pass() { return static_cast<P>(value); }
    int Return(ScriptStack& stack) {
        if constexpr (Parameter<P>::kReturns) ScriptConvert<std::remove_reference_t<P>>::Push(stack, value);
        return Parameter<P>::kReturns;
    }
    decltype(Parameter<P>::Read(std::declval<ScriptStack&>(), 0)) value;
};
template <OutValue T>
struct Argument<T*> {
    Argument(ScriptStack&, int) {}
    T* Pass() { return &value; }
    int Return(ScriptStack& stack) {
        ScriptConvert<T>::Push(stack, value);
        return 1;
    }
    T value{};
};
template <>
struct Argument<ScriptStack&> {
    Argument(ScriptStack& stack, int) : stack(stack), countBefore(stack.GetCount()) {}
    ScriptStack& Pass() { return stack; }
    int Return(ScriptStack&) { return stack.GetCount() - countBefore; }
    ScriptStack& stack;
    int countBefore;
};

/// Calls of one signature. `function` is a function, a callback, or a member function, called on `self`.
template <class R, class... A>
struct Signature {
    using Result = std::remove_cvref_t<R>;
    static constexpr ParameterList<sizeof...(A)> kParameters{
        std::array<ParameterKinds, sizeof...(A)>{Parameter<A>::kKinds...}};
    static constexpr ParameterList<sizeof...(A) + 1> kResults{
        std::array<ParameterKinds, sizeof...(A) + 1>{ResultKinds<R>(), ReturnKinds<A>()...}};
    static constexpr CallKinds kKinds{kParameters.kinds, kParameters.count, kResults.kinds, kResults.count,
                                      (std::is_same_v<A, ScriptStack&> || ...)};

    /// Answers how many results it left.
    template <class F, class C>
    static int Call(ScriptStack& stack, const F& function, C* self) {
        return Read(stack, function, self, std::index_sequence_for<A...>());
    }

private:
    template <class F, class C, std::size_t... I>
    static int Read(ScriptStack& stack, const F& function, C* self, std::index_sequence<I...>) {
        constexpr bool isMember = std::is_member_function_pointer_v<F>;
        if constexpr ((Parameter<A>::kReturns || ...)) {
            return Return(stack, function, self, Argument<A>(stack, kParameters.places[I])...);
        } else if constexpr (std::is_void_v<R>) {
            if constexpr (isMember)
                (self->*function)(Parameter<A>::Read(stack, I)...);
            else
                function(Parameter<A>::Read(stack, I)...);
            return 0;
        } else {
            if constexpr (isMember)
                ScriptConvert<Result>::Push(stack, (self->*function)(Parameter<A>::Read(stack, I)...));
            else
                ScriptConvert<Result>::Push(stack, function(Parameter<A>::Read(stack, I)...));
            return 1;
        }
    }

    template <class F, class C>
    static int Return(ScriptStack& stack, const F& function, C* self, Argument<A>&&... arguments) {
        auto call = [&]() -> R {
            if constexpr (std::is_member_function_pointer_v<F>)
                return (self->*function)(arguments.Pass()...);
            else
                return function(arguments.Pass()...);
        };
        if constexpr (std::is_void_v<R>) {
            call();
            return (0 + ... + arguments.Return(stack));
        } else {
            static_assert(!(std::is_same_v<A, ScriptStack&> || ...), "push the result instead");
            ScriptConvert<Result>::Push(stack, call());
            return (1 + ... + arguments.Return(stack));
        }
    }
};

}  // namespace halcyon
