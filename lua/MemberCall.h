#pragma once

#include "lua/Bridge.h"

namespace halcyon {

/// What a name stands for on one class: overloads, or a getter, or a setter.
struct MemberSet {
    const Type* owner;  // the class they can be called on
    const char* name;
    std::vector<const Member*> members;  // of the class itself first, then of its bases

    /// Whether an object's member is read, not called.
    bool IsProperty() const;
};

using KindSet = unsigned;  // of Member::Kind, as bits
constexpr KindSet SetOf(auto... kinds) {
    return (0u | ... | (1u << int(kinds)));
}

/// The members of a class by name; the first one found decides whether it is a function or a property. Bases
/// count unless told otherwise. Answers whether there is one.
bool FindMembers(const Type& type, std::string_view name, KindSet kinds, MemberSet& found,
                 bool withBases = true);

/// Calls the overload that suits the arguments best, from `firstArgument` on. Without a target, because the
/// object has gone, nothing happens and the results are the defaults of their kinds.
int CallMembers(Bridge& bridge, lua_State* lua, const MemberSet& set, int firstArgument, void* target);

}  // namespace halcyon
