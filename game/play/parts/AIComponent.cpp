/*
 * Gives an entity a behaviour tree that runs on a scene object of its own under "Main". Adding the
 * component makes that object with a runner that is held back; a frame later the tree is loaded,
 * told the entity's id and started. Release empties the runner field and destroys the object, and
 * by the empty field a start that comes too late knows that it has nothing to do.
 */
#include <utility>

#include "assets/facade/ResFacade.h"
#include "engine/behaviour/BehaviourRunner.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// Runs the behaviour tree "AI/" + `aiScript` for its entity, over and over, from the frame after it was
/// added. The tree finds the entity's id in its variable "ID".
class AIComponent final : public AbstractEntityComponent {
    HALCYON_PART(AIComponent, AbstractEntityComponent)
public:
    using Super::Super;

    // Read only in StartTree, so it can still be set in the frame in which the component was
    // added.
    std::string aiScript;

private:
    void OnAdd() override;
    void OnRelease() override;
    void StartTree();

    Ref<BehaviourRunner> m_BehaviorTree;
};

void AIComponent::OnAdd() {
    if (m_BehaviorTree) return;
    const Ref<SceneObject> host = SceneObject::New(std::to_string(GetEntity().GetId()) + "_BT");
    host->GetTransform()->SetParent(SceneObject::Find("Main")->GetTransform());
    m_BehaviorTree = host->AddComponent<BehaviourRunner>();
    // Held back until StartTree, because the runner has neither its tree nor its "ID" yet.
    m_BehaviorTree->startsWhenEnabled = false;
    m_BehaviorTree->restartsWhenComplete = true;
    TimeFacade::CallFrameLater({this, &AIComponent::StartTree});
}

void AIComponent::StartTree() {
    if (!m_BehaviorTree) return;
    const EntityId id = GetEntity().GetId();
    // The tree's variable is an int; with 32 bits, 2147483647 still passes and 2147483648 is
    // logged and starts nothing.
    if (!std::in_range<int>(id))
        return XLogger::LogError("The id " + std::to_string(id) + " is too large for a behaviour tree");
    m_BehaviorTree->SetTree(ResFacade::LoadDataAssetByPath("AI/" + aiScript + ".asset").As<BehaviourTree>());
    m_BehaviorTree->SetVariable("ID", int(id));
    m_BehaviorTree->startsWhenEnabled = true;
    m_BehaviorTree->SetEnabled(true);
    m_BehaviorTree->Start();
}

void AIComponent::OnRelease() {
    if (const Ref<BehaviourRunner> runner = std::exchange(m_BehaviorTree, nullptr)) {
        runner->SetEnabled(false);
        runner->GetObject()->Destroy();
    }
}

HALCYON_DESCRIBE(AIComponent) {
    type.Constructor<GameEntity&>().Property("aiScript", &AIComponent::aiScript);
}

}  // namespace halcyon
