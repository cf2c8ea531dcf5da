/*
 * Turns packed values into field values: enumerations by name or number, runs of floats, and
 * colours; what does not fit raises an Error.
 */
#include "engine/object/FieldTypes.h"

#include "engine/core/Text.h"

namespace halcyon {

int ReadEnumeration(const Type* type, const DataNode& data) {
    if (data.GetKind() != DataNode::Kind::Text) {
        // Without a type any integer passes this check, but no name can be resolved below.
        if (type && !type->TakesNumber(data.ToInteger()))
            throw Error(type->GetName() + " has no " + Text::From(data.ToInteger()));
        return int(data.ToInteger());
    }
    const int* number = type ? type->FindNumberOf(data.ToText()) : nullptr;
    if (!number)
        throw Error((type ? type->GetName() + " has no " : "unknown name ") + std::string(data.ToText()));
    return *number;
}

void ReadNumbers(float* numbers, int count, const DataNode& data) {
    if (data.GetKind() != DataNode::Kind::List || data.GetCount() != count)
        throw Error("a list of " + Text::From(count) + " numbers expected");
    // When ToNumber throws, the items before the wrong one are already written.
    data.ForEach([&](std::string_view, const DataNode& item) { *numbers++ = float(item.ToNumber()); });
}

Color ReadColor(const DataNode& data) {
    Color color;
    if (data.GetKind() != DataNode::Kind::Text) {
        // Fills r and the three floats behind it, so the list needs exactly four numbers.
        ReadNumbers(&color.r, 4, data);
        return color;
    }
    std::optional<Color32> parsed = Text::TryParseColor(data.ToText());
    if (!parsed) throw Error("a colour such as #FFCC00 or #FFCC0080 expected");
    return *parsed;
}

}  // namespace halcyon
