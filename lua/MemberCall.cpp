/*
 * Finds what a name stands for on a class and calls the form that suits a script's arguments.
 * FindMembers gathers the candidates from the class up through its bases; CallMembers rates them
 * only when there are several, fills in what was left out and hands over to the member's shape. An
 * extension has its object as first parameter, so the object stays out of the rating and joins the
 * arguments just before the call.
 */
#include "lua/MemberCall.h"

#include <algorithm>
#include <lua.hpp>
#include <unordered_set>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "lua/LuaStack.h"

namespace halcyon {
namespace {

constexpr KindSet kFunctions = SetOf(Member::Kind::Method, Member::Kind::Extension, Member::Kind::Static);

/// An extension takes the object as its first argument.
int FirstParameter(const Member& member) {
    return member.kind == Member::Kind::Extension ? 1 : 0;
}

/// How well the arguments suit: more conversions, then more arguments left out are worse; the class of an
/// object itself is better than its base. Below 0 they don't.
int Rate(const Member& member, LuaStack& stack) {
    int skipped = FirstParameter(member);
    // An extension with three parameters and one default wants two arguments besides its object,
    // and accepts one.
    int wanted = member.shape->parameterCount - skipped, given = stack.GetCount();
    if (given > wanted || given < wanted - int(member.defaults.size())) return -1;
    int rating = 0x10000 - (wanted - given);
    for (int i = 0; i < given; ++i) {
        int match = stack.Match(i, member.shape->parameters[i + skipped]);
        if (match == 0) return -1;
        // One conversion and one argument left out give 0x10000 - 1 - 0x1000 = 0xEFFF, while a
        // match of 3 adds 0x10.
        rating += match == 1 ? -0x1000 : 0x10 * (match - 2);
    }
    return rating;
}

// Only a higher rating replaces the best, so the earlier member wins a tie. As FindMembers lists
// the class before its bases, an override goes before what it overrides.
const Member& Choose(const MemberSet& set, LuaStack& stack) {
    const Member* best = nullptr;
    int bestRating = -1;
    for (const Member* member : set.members)
        if (int rating = Rate(*member, stack); rating > bestRating) best = member, bestRating = rating;
    if (!best)
        throw Error("no form of it takes these arguments: " + stack.DescribeKinds(), {}, "ArgumentError");
    return *best;
}

// With four parameters, one default and two arguments, the third becomes nothing and the fourth
// defaults[0]. Such a gap arises only for a sole member, as Rate turns it down.
void FillIn(const Member& member, LuaStack& stack) {
    int firstDefault = member.shape->parameterCount - int(member.defaults.size());
    for (int i = stack.GetCount(); i < member.shape->parameterCount; ++i)
        i < firstDefault ? stack.PushNothing() : stack.PushValue(member.defaults[i - firstDefault]);
}

/// An extension may be there to ask whether its object is: GameUtil.ObjectIsNull.
bool TakesNothing(const Member& member) {
    return member.kind == Member::Kind::Extension &&
           (member.shape->parameters[0].converted & ParameterKinds::Set(ArgumentKind::Nothing));
}

/// Once for each line of a script, in a debug build.
void WarnOfNothing([[maybe_unused]] lua_State* lua, [[maybe_unused]] const MemberSet& set) {
#ifndef NDEBUG
    static std::unordered_set<std::string> seen;
    luaL_where(lua, 1);
    // Copied, because the pop may free Lua's text.
    const std::string place = lua_tostring(lua, -1);
    lua_pop(lua, 1);
    if (!seen.insert(place).second) return;
    luaL_traceback(lua, lua, nullptr, 1);
    Log::Write(LogKind::Warning, place + set.owner->GetName() + "." + set.name + " of a destroyed object",
               lua_tostring(lua, -1));
    lua_pop(lua, 1);
#endif
}

}  // namespace

// Needs at least one member. A single overload that is no question makes the name a function.
bool MemberSet::IsProperty() const {
    return members.front()->kind == Member::Kind::Getter ||
           std::ranges::all_of(members, [](const Member* member) { return member->shape->isQuestion; });
}

bool FindMembers(const Type& type, std::string_view name, KindSet kinds, MemberSet& found, bool withBases) {
    found.members.clear();
    for (const Type* level = &type; level; level = withBases ? level->GetBase() : nullptr)
        for (const Member& member : level->GetOwnMembers()) {
            if (!(kinds & SetOf(member.kind)) || member.name != name) continue;
            if (found.members.empty()) {
                found.owner = level;
                found.name = member.name;
                // After a method, a search for methods, extensions and getters goes on with the
                // first two; after a getter, with getters alone.
                kinds &= kFunctions & SetOf(member.kind) ? kFunctions : SetOf(member.kind);
            }
            found.members.push_back(&member);
        }
    return !found.members.empty();
}

int CallMembers(Bridge& bridge, lua_State* lua, const MemberSet& set, int firstArgument, void* target) {
    LuaStack stack(bridge, lua, firstArgument);
    // Calls on a class pass the bridge as target, so they never end up here. The first member
    // answers for all overloads.
    if (!target && !TakesNothing(*set.members.front())) {
        WarnOfNothing(lua, set);
        return set.members.front()->shape->answerNothing(stack);
    }
    const Member& member = set.members.size() == 1 ? *set.members.front() : Choose(set, stack);
    // Only after Choose, which counts without the object, and before FillIn, which counts with it.
    if (member.kind == Member::Kind::Extension) stack.IncludeSelf();
    if (stack.GetCount() < member.shape->parameterCount) FillIn(member, stack);
    return member.shape->call(member, target, stack);
}

}  // namespace halcyon
