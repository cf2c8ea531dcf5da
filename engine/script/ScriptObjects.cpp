#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void ThrowBadArgument(int index, std::string_view wanted, std::string_view got) {
    std::string text = "bad argument #" + Text::From(index + 1) + " (" + std::string(wanted) + " expected";
    if (!got.empty()) text.append(", got ").append(got);
    throw Error(text + ")", {}, "ArgumentError");
}

std::int64_t ReadIntegerWithin(ScriptStack& stack, int index, std::int64_t least, std::int64_t most) {
    std::int64_t value = stack.ReadInteger(index);
    if (value < least || value > most)
        ThrowBadArgument(index, "a number from " + Text::From(least) + " to " + Text::From(most),
                         Text::From(value));
    return value;
}

int ReadMemberOf(ScriptStack& stack, int index, const Type& enumeration) {
    const std::int64_t number = stack.ReadInteger(index);
    if (!enumeration.TakesNumber(number)) ThrowBadArgument(index, enumeration.GetName(), Text::From(number));
    return int(number);
}

const Type* ScriptConvert<const Type*>::Read(ScriptStack& stack, int index) {
    if (const Type* type = stack.ReadClass(index)) return type;
    const bool isName = stack.KindOf(index) == ArgumentKind::Text;
    ThrowBadArgument(index, "class", isName ? '"' + std::string(stack.ReadText(index)) + '"' : "nothing");
}

std::string ScriptConvert<std::string>::Read(ScriptStack& stack, int index) {
    return std::string(stack.ReadText(index));
}

HALCYON_DESCRIBE(ScriptFunction) {}
HALCYON_DESCRIBE(ScriptTable) {}
HALCYON_DESCRIBE(ScriptEvent) {
    type.Method("Add", &ScriptEvent::Add)
        .Method("Remove", &ScriptEvent::Remove)
        .Method("Clear", &ScriptEvent::Clear);
}

}  // namespace halcyon
