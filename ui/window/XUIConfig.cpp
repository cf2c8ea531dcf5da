/*
 * Lets scripts create a window's configuration and read and set its layer, type and cache time.
 */
#include "ui/window/XUIConfig.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XUIConfig) {
    type.Constructor<>()
        .Property("uiLayer", &XUIConfig::uiLayer)
        .Property("uiType", &XUIConfig::uiType)
        .Property("cacheTime", &XUIConfig::cacheTime);
}

}  // namespace halcyon
