/*
 * Walks script tables into Json and builds tables from it, both by recursion over the stack. A
 * level of reading leaves the stack as high as it found it; a level of writing leaves one value on
 * top, which the level above moves into its table.
 */
#include "engine/script/ConvertJson.h"

#include <algorithm>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

// The outermost table has depth 0, so 100 tables may lie inside each other and one more fails.
// Plain values return before the check, so a number in the hundredth table still passes.
constexpr int kDeepestNesting = 100;

/// The value at an index of the stack.
Json ReadNested(ScriptStack& stack, int index, int depth) {
    switch (stack.KindOf(index)) {
        case ArgumentKind::Missing:
        case ArgumentKind::Nothing:
            return nullptr;
        case ArgumentKind::Bool:
            return stack.ReadBool(index);
        case ArgumentKind::Integer:
            return stack.ReadInteger(index);
        case ArgumentKind::Decimal:
            return stack.ReadNumber(index);
        case ArgumentKind::Text:
            return stack.ReadText(index);
        case ArgumentKind::Table:
            break;
        default:
            throw Error("json: only nil, booleans, numbers, texts and tables can be encoded");
    }
    if (depth == kDeepestNesting) throw Error("json: the table is nested too deeply, or contains itself");

    // Where the next pushed value will lie: an item at `top`, or a key at `top` with its value at
    // `top + 1`.
    const int top = stack.GetCount();
    // An empty table fails this test and becomes an object without members, not an empty list.
    if (const int length = stack.GetListLength(index); length > 0) {
        Json list = Json::EmptyList();
        for (int i = 1; i <= length; ++i) {
            stack.PushItem(index, i);
            list.Add(ReadNested(stack, top, depth + 1));
            stack.Pop();
        }
        return list;
    }
    std::vector<JsonMember> members;
    stack.PushNothing();
    while (stack.PushNext(index)) {
        members.push_back({stack.ReadValue(top).ToString(), ReadNested(stack, top + 1, depth + 1)});
        // Takes off the value alone; PushNext needs the key to go on from.
        stack.Pop();
    }
    // Scripts keep no order of their own; equal tables should give equal texts.
    std::ranges::sort(members, {}, &JsonMember::name);
    return Json::OfMembers(std::move(members));
}

}  // namespace

Json ScriptConvert<Json>::Read(ScriptStack& stack, int index) {
    return ReadNested(stack, index, 0);
}

void ScriptConvert<Json>::Push(ScriptStack& stack, const Json& value) {
    switch (value.GetKind()) {
        case Json::Kind::Null:
            return stack.PushNothing();
        case Json::Kind::Bool:
            return stack.PushBool(value.Bool());
        case Json::Kind::Integer:
            // Unsigned numbers above the signed range keep their bits: 18446744073709551615
            // arrives as -1.
            return stack.PushInteger(value.Number() < 0 ? value.Integer() : std::int64_t(value.Unsigned()));
        case Json::Kind::Number:
            return stack.PushNumber(value.Number());
        case Json::Kind::Text:
            return stack.PushText(value.Text());
        case Json::Kind::List:
            stack.PushNewTable(int(value.Elements().size()), 0);
            // A null element still uses up its key, so in [1, null, 3] the 3 goes to key 3.
            for (std::int64_t key = 1; const Json& element : value.Elements()) {
                Push(stack, element);
                stack.SetItem(key++);
            }
            return;
        case Json::Kind::Object:
            stack.PushNewTable(0, int(value.Members().size()));
            for (const JsonMember& member : value.Members()) {
                Push(stack, member.value);
                stack.SetField(member.name);
            }
            return;
    }
}

}  // namespace halcyon
