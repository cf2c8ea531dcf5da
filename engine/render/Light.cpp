#include "engine/object/ClassBuilder.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// A directional light along the z axis of its object. It lights nothing: our pictures have their light
/// painted in.
class Light : public Component {
    HALCYON_CLASS(Light, Component)
};

HALCYON_DESCRIBE(Light) {}

}  // namespace halcyon
