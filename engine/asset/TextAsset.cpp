/*
 * Describes the same bytes as two properties, "bytes" and "text", without converting them.
 */
#include "engine/asset/TextAsset.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(TextAsset) {
    type.Property("bytes", &TextAsset::GetBytes).Property("text", &TextAsset::GetBytes);
}

}  // namespace halcyon
