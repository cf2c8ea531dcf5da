/*
 * Gives scripts a text that grows in place: Append adds a value's ToString form, and Length counts
 * bytes.
 */
#include "framework/text/StringBuilder.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(StringBuilder) {
    type.Constructor<std::string>("")
        .Property("Length", &StringBuilder::GetLength)
        .Extension("Append",
                   [](StringBuilder& builder, const Value& piece) { builder.text += piece.ToString(); });
}

}  // namespace halcyon
