/*
 * Carries calls both ways between typed callbacks and scripts. A native callback travels as a
 * NativeFunction whose `invoke` pointer stands for its signature; a script's function becomes a
 * Callback that holds the ScriptFunction. On the way back in that pointer is compared first, so
 * one of ours is unwrapped, not wrapped again. ScriptEvent uses the same conversion to add, remove
 * or replace listeners in a CallbackChain whose argument types it has forgotten.
 */
#pragma once

#include <tuple>

#include "engine/object/CallbackChain.h"
#include "engine/script/Signature.h"

// Callbacks between us and the scripts. One piece of code for each signature and direction.
namespace halcyon {

/// The results of a script's function. One that answers nothing answers the default of its kind.
template <class R>
struct ScriptResults {
    static constexpr int kCount = 1;
    static R Read(ScriptStack& stack) {
        // Missing and Nothing are the two lowest kinds, so `<=` catches a function that returns no
        // value as well as one that returns nil.
        return stack.KindOf(0) <= ArgumentKind::Nothing ? R() : ScriptConvert<R>::Read(stack, 0);
    }
};
template <class... R>
struct ScriptResults<std::tuple<R...>> {
    static constexpr int kCount = sizeof...(R);
    static std::tuple<R...> Read(ScriptStack& stack) { return Read(stack, std::index_sequence_for<R...>()); }
    template <std::size_t... I>
    static std::tuple<R...> Read(ScriptStack& stack, std::index_sequence<I...>) {
        // An empty optional becomes the default of its own type, apart from the others: 5 and nil
        // for a tuple<int, bool> give {5, false}. The braces fix the order of reading, left to
        // right.
        return {ScriptConvert<std::optional<R>>::Read(stack, I).value_or(R())...};
    }
};

template <class R, class... A>
R ScriptFunction::Call(const A&... args) {
    // The comma fold pushes from left to right. The lambda refers to `args` and lives in this
    // frame, so Run must be done with its steps before it returns.
    auto push = [&](ScriptStack& stack) { (ScriptConvert<std::decay_t<A>>::Push(stack, args), ...); };
    Step pushStep{&push,
                  [](void* context, ScriptStack& stack) { (*static_cast<decltype(push)*>(context))(stack); }};
    if constexpr (std::is_void_v<R>) {
        Run(pushStep, 0, {});
    } else {
        // Stays the default if Run never calls the read step.
        R result{};
        Run(pushStep, ScriptResults<R>::kCount, {&result, [](void* context, ScriptStack& stack) {
                                                     *static_cast<R*>(context) =
                                                         ScriptResults<R>::Read(stack);
                                                 }});
        return result;
    }
}

template <class F>
struct CallbackCode;
template <class R, class... A>
struct CallbackCode<R(A...)> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Function),
                                           ParameterKinds::Set(ArgumentKind::Nothing), nullptr,
                                           &Signature<R, A...>::kKinds};
    /// A script calls one of ours.
    static int CallNative(const CallbackBase& callback, ScriptStack& stack) {
        // The cast is unchecked. It relies on `invoke` being stored beside a callback of the same
        // signature, as Push does below.
        return Signature<R, A...>::Call(stack, static_cast<const Callback<R(A...)>&>(callback), &stack);
    }
    /// We call a script's.
    static R CallScript(const Callback<R(A...)>& callback, A... args) {
        // Unchecked too: ToCallback installs this function together with a ScriptFunction as the
        // held object.
        return static_cast<ScriptFunction*>(callback.GetHeld())->template Call<R>(args...);
    }
};

template <class F>
Callback<F> ToCallback(ScriptFunction* function) {
    return Callback<F>::FromHeld(function, &CallbackCode<F>::CallScript);
}

template <class F>
struct ScriptConvert<Callback<F>> {
    static constexpr ParameterKinds kKinds = CallbackCode<F>::kKinds;
    [[gnu::noinline]] static Callback<F> Read(ScriptStack& stack, int index) {
        // One of ours that comes back is itself again, unless it changes its signature on the way.
        const NativeFunction* native = stack.ReadNative(index);
        // Equal pointers mean equal signatures, which is what permits the cast. With another
        // signature the call goes through the script's function instead.
        if (native && native->invoke == &CallbackCode<F>::CallNative)
            return static_cast<const Callback<F>&>(native->callback);
        return ToCallback<F>(stack.ReadFunction(index).Get());
    }
    static void Push(ScriptStack& stack, const Callback<F>& value) {
        // An empty callback goes out as nil, so a script can test for it.
        value ? stack.PushFunction({value, &CallbackCode<F>::CallNative}) : stack.PushNothing();
    }
};

// ---- Events ----------------------------------------------------------------------------------------------

/// An event of an object, as scripts see it: `slider.Changed:AddListener(f)`. Assigning a function replaces
/// what scripts have added; our own listeners stay.
class ScriptEvent {
    HALCYON_PLAIN(ScriptEvent)

    struct Operations {
        void (*add)(void* chain, ScriptStack& stack);
        void (*remove)(void* chain, ScriptStack& stack);
        void (*set)(void* chain, ScriptStack& stack);
    };

    ScriptEvent() = default;
    // The chain's type picks the operations here and is lost afterwards, so m_Chain and
    // m_Operations must be set together.
    template <class... A>
    ScriptEvent(Object* owner, CallbackChain<A...>* chain)
        : m_Owner(owner), m_HasOwner(owner != nullptr), m_Chain(chain), m_Operations(&kOperations<A...>) {}

    void Add(ScriptStack& stack) const {
        if (IsAlive()) m_Operations->add(m_Chain, stack);
    }
    // Reads a new Callback from the same script function; it matches the added one because equal
    // functions are the same ScriptFunction object.
    void Remove(ScriptStack& stack) const {
        if (IsAlive()) m_Operations->remove(m_Chain, stack);
    }
    void Set(ScriptStack& stack) const {
        if (IsAlive()) m_Operations->set(m_Chain, stack);
    }

private:
    static bool IsOfScript(const CallbackBase& listener) {
        return dynamic_cast<ScriptFunction*>(listener.GetHeld()) != nullptr;
    }
    template <class... A>
    static constexpr Operations kOperations{
        [](void* chain, ScriptStack& stack) {
            static_cast<CallbackChain<A...>*>(chain)->Add(
                ScriptConvert<Callback<void(A...)>>::Read(stack, 0));
        },
        [](void* chain, ScriptStack& stack) {
            static_cast<CallbackChain<A...>*>(chain)->Remove(
                ScriptConvert<Callback<void(A...)>>::Read(stack, 0));
        },
        [](void* chain, ScriptStack& stack) {
            // Read before anything is removed: if the argument is refused, the old listeners are
            // still in place.
            const auto listener = ScriptConvert<Callback<void(A...)>>::Read(stack, 0);
            static_cast<CallbackChain<A...>*>(chain)->RemoveIf(&IsOfScript);
            static_cast<CallbackChain<A...>*>(chain)->Add(listener);
        }};

    // m_HasOwner tells an event whose owner is gone from a static one, as m_Owner is empty in
    // both. A default-made event has no operations and ignores calls.
    bool IsAlive() const { return m_Operations && (m_Owner || !m_HasOwner); }

    Ref<Object> m_Owner;
    bool m_HasOwner = false;  // static events have none
    void* m_Chain = nullptr;
    const Operations* m_Operations = nullptr;
};

/// What is assigned to an event.
template <class... A>
struct ScriptConvert<CallbackChain<A...>> {
    // There is no Read here: the setters pass the stack to ScriptEvent::Set, which reads the
    // callback itself.
    static constexpr ParameterKinds kKinds = CallbackCode<void(A...)>::kKinds;
};

}  // namespace halcyon
