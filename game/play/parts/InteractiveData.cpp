/*
 * Registers a constructor without arguments and the public fields of InteractiveData, a plain
 * record without checks or logic, under the names given as strings.
 */
#include "game/play/parts/InteractiveData.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(InteractiveData) {
    type.Constructor<>()
        .Property("interactId", &InteractiveData::interactId)
        .Property("targetId", &InteractiveData::targetId)
        .Property("startTime", &InteractiveData::startTime)
        .Property("endTime", &InteractiveData::endTime)
        .Property("interactEntityId", &InteractiveData::interactEntityId);
}

}  // namespace halcyon
