#include "online/GameBaseModule.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(GameBaseModule) {
    type.Method("addListener", &GameBaseModule::addListener)
        .Method("removeListener", &GameBaseModule::removeListener);
}

}  // namespace halcyon
