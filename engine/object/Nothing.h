#pragma once

#include <type_traits>
#include <typeinfo>

#include "engine/object/Object.h"

namespace halcyon {

/// Dead objects whose memory must outlive the code that runs on them now. The frame loop empties it.
namespace Graveyard {
void Bury(Object* object);
void Empty();
}  // namespace Graveyard

[[noreturn]] void ThrowUseOfNothing(const std::type_info& wanted);

struct NothingAccess {
    /// An object of any class that is, or implements, the one asked for.
    static Object& MakeFor(const std::type_info& wanted);
    /// Tells the log, once per place (the return address), and gives the stand-in its last shape.
    static void Prepare(Object& standIn, void* place);
};

/// What a call through a dead or empty handle reaches: a fresh object of its class that belongs to no scene.
/// So the call touches no freed memory; that it also does nothing is up to the class (see Ref.h).
template <class T>
[[gnu::noinline, gnu::cold]] T& Nothing() {
    if constexpr (std::is_abstract_v<T> || !std::is_base_of_v<Object, T>) {
        Object& standIn = NothingAccess::MakeFor(typeid(T));
        NothingAccess::Prepare(standIn, __builtin_return_address(0));
        return dynamic_cast<T&>(standIn);
    } else {
        T* standIn = new T();
        NothingAccess::Prepare(*standIn, __builtin_return_address(0));
        return *standIn;
    }
}

}  // namespace halcyon
