/*
 * Opens the three pair classes to scripts, with their constructors and both fields.
 */
#include "framework/text/KeyValues.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XKeyValueVO) {
    type.Constructor<>()
        .Constructor<int, int>()
        .Property("key", &XKeyValueVO::key)
        .Property("value", &XKeyValueVO::value);
}
HALCYON_DESCRIBE(XStrKeyValueVO) {
    // No constructor without arguments is registered here, so scripts hand in both key and value;
    // only XKeyValueVO can be made empty.
    type.Constructor<std::string, std::string>()
        .Property("key", &XStrKeyValueVO::key)
        .Property("value", &XStrKeyValueVO::value);
}
HALCYON_DESCRIBE(XKeyIntValueFloatVO) {
    type.Constructor<int, float>()
        .Property("key", &XKeyIntValueFloatVO::key)
        .Property("value", &XKeyIntValueFloatVO::value);
}

}  // namespace halcyon
