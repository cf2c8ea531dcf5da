#pragma once

#include <string>
#include <string_view>

#include "engine/core/Error.h"

namespace halcyon {

/// What the next steps cannot do without: a row, an owner, a record. Missing, it is an Error that names it.
///
///     const PetCVO& row = Need(GetTable<PetCTable>().getByID(id), "the pet's row");
template <class T>
T& Need(T* thing, std::string_view what) {
    if (!thing) [[unlikely]]
        throw Error("Missing: " + std::string(what));
    return *thing;
}

}  // namespace halcyon
