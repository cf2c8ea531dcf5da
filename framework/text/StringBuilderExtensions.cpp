/*
 * Adds Empty to StringBuilder for scripts, which drops the text but keeps the builder for reuse.
 */
#include "engine/object/ClassBuilder.h"
#include "framework/text/StringBuilder.h"

namespace halcyon {

struct StringBuilderExtensions {
    HALCYON_PLAIN(StringBuilderExtensions)
};
HALCYON_DESCRIBE(StringBuilderExtensions) {
    type.Extension("Empty", [](StringBuilder& builder) { builder.text.clear(); });
}

}  // namespace halcyon
