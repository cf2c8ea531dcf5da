#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class BehaviourRunner;

/// Runs the behaviour tree "AI/" + `aiScript` for its entity, over and over, from the frame after it was
/// added. The tree finds the entity's id in its variable "ID".
class AIComponent final : public AbstractEntityComponent {
    HALCYON_PART(AIComponent, AbstractEntityComponent)
public:
    using Super::Super;

    std::string aiScript;

private:
    void OnAdd() override;
    void OnRelease() override;
    void StartTree();

    Ref<BehaviourRunner> m_BehaviorTree;
};

}  // namespace halcyon
