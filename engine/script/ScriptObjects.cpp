/*
 * Holds the parts of argument reading that need no template, and describes the script classes.
 * Most checks end in ThrowBadArgument, which words the complaint and leaves it to the stack to
 * number the argument.
 */
#include "engine/core/Demangle.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// An empty `got` means that the kind is wrong, and the stack names it; otherwise `got` is the
// value itself, as in "a number from 0 to 255 expected, got 300".
void ThrowBadArgument(ScriptStack& stack, int index, std::string_view wanted, std::string_view got) {
    const std::string given = got.empty() ? stack.NameKindOf(index) : std::string(got);
    stack.Refuse(index, std::string(wanted) + " expected, got " + given);
}

// Both ends are allowed. The fraction is gone before the test, so 255.9 passes as 255 when `most`
// is 255.
std::int64_t ReadIntegerWithin(ScriptStack& stack, int index, std::int64_t least, std::int64_t most) {
    std::int64_t value = stack.ReadInteger(index);
    if (value < least || value > most)
        ThrowBadArgument(stack, index, "a number from " + Text::From(least) + " to " + Text::From(most),
                         Text::From(value));
    return value;
}

// The number is tested at its full 64 bits, before it is cut down to int.
int ReadMemberOf(ScriptStack& stack, int index, const Type& enumeration) {
    const std::int64_t number = stack.ReadInteger(index);
    if (!enumeration.TakesNumber(number))
        ThrowBadArgument(stack, index, enumeration.GetName(), Text::From(number));
    return int(number);
}

void ThrowNoInterface(ScriptStack& stack, int index, const std::type_info& wanted) {
    const std::string name = Demangle(wanted.name());
    // Leaves out the namespaces: "halcyon::Shape" gives "Shape". Without a colon, rfind answers
    // npos, and npos + 1 is 0, so the whole name stays.
    ThrowBadArgument(stack, index, name.substr(name.rfind(':') + 1));
}

void ReadItems(ScriptStack& stack, int index, void* context, void (*take)(void* context, const Value& item)) {
    int place = stack.KindOf(index) == ArgumentKind::Table ? 1 : 0;  // as the script counts
    for (const Value& item : stack.ReadList(index)) {
        // Only errors of `take` get the item's place; those of ReadList arise outside the try.
        // Refuse never returns, so the first bad item ends the walk.
        try {
            take(context, item);
        } catch (const Error& error) {
            stack.Refuse(index, "item " + Text::From(place) + ": " + error.Message());
        }
        ++place;
    }
}

const Type* ScriptConvert<const Type*>::Read(ScriptStack& stack, int index) {
    if (const Type* type = stack.ReadClass(index)) return type;
    // A text that names no class is quoted in the error; for other kinds the empty string asks for
    // the kind's name.
    const bool isName = stack.KindOf(index) == ArgumentKind::Text;
    ThrowBadArgument(stack, index, "class", isName ? '"' + std::string(stack.ReadText(index)) + '"' : "");
}

std::string ScriptConvert<std::string>::Read(ScriptStack& stack, int index) {
    // Copied, because the view is valid only while the call lasts.
    return std::string(stack.ReadText(index));
}

Parameter<ItemList&>::Held Parameter<ItemList&>::Read(ScriptStack& stack, int index) {
    const ArgumentKind kind = stack.KindOf(index);
    Held held;
    if (kind == ArgumentKind::Table) held.object = stack.ReadTable(index);
    if (kind == ArgumentKind::Object)
        held.object = dynamic_cast<Counted*>(stack.ReadObject(index, Object::StaticType()));
    // A cast across to the second base: ScriptTable is both Counted and ItemList. Nil, a destroyed
    // object and an object that is no list all end up null here and share one error.
    held.list = dynamic_cast<ItemList*>(held.object.Get());
    if (!held.list) ThrowBadArgument(stack, index, "list or table");
    return held;
}

HALCYON_DESCRIBE(ScriptFunction) {}
HALCYON_DESCRIBE(ScriptTable) {}
HALCYON_DESCRIBE(ScriptEvent) {
    // The short and the long names lead to the same functions, so a listener added under one can
    // be removed under the other.
    type.Method("Add", &ScriptEvent::Add)
        .Method("AddListener", &ScriptEvent::Add)
        .Method("Remove", &ScriptEvent::Remove)
        .Method("RemoveListener", &ScriptEvent::Remove)
        // Setting it to nothing does just that.
        .Method("Clear", &ScriptEvent::Set);
}

}  // namespace halcyon
