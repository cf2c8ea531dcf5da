#pragma once

#include "framework/modules/ModuleManager.h"

namespace halcyon {

/// What facades do: calls an operation of the game's module of that class. Without the module nothing
/// happens, and the answer is the default of its kind.
template <class Member, class M, class... A>
auto CallModule(Member M::*operation, const A&... arguments) {
    using Result = std::invoke_result_t<Member M::*, M, A...>;
    const Ptr<M> module = Module<M>();
    return module ? (*module.*operation)(arguments...) : Result();
}

}  // namespace halcyon
