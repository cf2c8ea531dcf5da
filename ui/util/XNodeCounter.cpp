#include "engine/object/ClassBuilder.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

/// For who wants to know how heavy a window is.
class XNodeCounter final : public Component {
    HALCYON_CLASS(XNodeCounter, Component)
public:
    /// All transforms and components from its object down, also inactive ones.
    std::vector<Ref<Component>> Gather() const {
        return GetObject()->GetComponentsInChildren<Component>(true);
    }
};

HALCYON_DESCRIBE(XNodeCounter) {
    type.Method("Gather", &XNodeCounter::Gather);
}

}  // namespace halcyon
