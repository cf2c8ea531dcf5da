/*
 * Lists the flat-ground helper in its type description, by name.
 */
#include "game/stage/navigation/TerrainUtil.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(TerrainUtil) {
    type.Method("GetGroundY", &TerrainUtil::GetGroundY);
}

}  // namespace halcyon
