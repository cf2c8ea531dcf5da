#include "engine/render/Light.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(Light) {}

}  // namespace halcyon
