#pragma once

#include <string_view>

#include "engine/core/Log.h"

namespace halcyon {

/// A boundary for errors: an exception ends `work`, is logged behind `where`, and makes the answer false.
template <class Work>
bool Guarded(std::string_view where, Work&& work) {
    try {
        work();
        return true;
    } catch (...) {
        Log::CurrentException(where);
        return false;
    }
}

}  // namespace halcyon
