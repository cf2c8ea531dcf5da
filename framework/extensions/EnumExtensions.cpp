/*
 * Lets scripts treat an int as a set of flags, addressed by position and not by mask, and
 * translate between an enumeration's names and numbers.
 */
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Sets of up to 32 flags, and the names of enumerations. To scripts an enumeration's value is its number.
struct EnumExtensions {
    HALCYON_PLAIN(EnumExtensions)
};

namespace {

// Positions wrap at 32: 3 gives 8, 33 gives 2, and -1 gives the top bit. The shift is unsigned so
// that bit 31 is well defined.
int ToBit(int value) {
    return int(1u << (unsigned(value) % 32));
}
bool Has(int& flags, int value) {
    // Compared with 0 for inequality, because bit 31 alone makes a negative int.
    return (flags & ToBit(value)) != 0;
}
void Add(int& flags, int value) {
    flags |= ToBit(value);
}
void Remove(int& flags, int value) {
    flags &= ~ToBit(value);
}
bool HasOrAdd(int& flags, int value) {
    // Read before Add, which would hide the difference; true means that this call set the flag.
    const bool isNew = !Has(flags, value);
    Add(flags, value);
    return isNew;
}

// An empty name gives nothing, even without a type; an unknown name or a null type is an error.
std::optional<int> FromName(OptionalText name, const Type* type) {
    if (name.empty()) return std::nullopt;
    const int* number = type ? type->FindNumberOf(name) : nullptr;
    if (!number) throw Error("\"" + std::string(name) + "\" is no member of that enumeration");
    return *number;
}
// A number without a name gives nothing, not an error.
std::optional<std::string> ToEnumName(int number, const Type* type) {
    const std::string* name = type ? type->FindNameOf(number) : nullptr;
    return name ? std::optional(*name) : std::nullopt;
}

}  // namespace

HALCYON_DESCRIBE(EnumExtensions) {
    // Of the two ToEnum forms, the one for numbers returns its input without checking it against
    // the type.
    type.Method("ToInt", [](int value) { return value; })
        .Method("ToInt1", &ToBit)
        .Method("Add", &Add)
        .Method("Remove", &Remove)
        .Method("Has", &Has)
        .Method("HasOrAdd", &HasOrAdd)
        .Method("ToEnum", [](int number, const Type*) { return number; })
        .Method("ToEnum", &FromName)
        .Method("ToEnumName", &ToEnumName);
}

}  // namespace halcyon
