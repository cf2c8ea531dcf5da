#pragma once

#include <memory>

#include "engine/scene/Transform.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/parts/PlayOnce.h"

namespace com::brindle::halcyon::api::scene {
class DropAoiShowNotify;
}

namespace halcyon {

/// The numbered state of a scene object. State 2 loops the animation "Anim_state2", the way from there to 1
/// plays "Anim_state2_1"; a child of the model with the animation's name shows meanwhile.
class NpcStateComponent final : public AbstractEntityComponent, public ILoadObserver {
    HALCYON_PART(NpcStateComponent, AbstractEntityComponent)
public:
    using Drops = std::shared_ptr<const api::scene::DropAoiShowNotify>;
    using Super::Super;

    int GetState() const { return m_State; }  ///< -1 before the first
    void SetState(int state);
    std::string GetLoopName() const;  ///< the animation that its state loops; empty before the first
    /// It is between two states. That goes on after the release, if the display does.
    bool IsChangeSatete() const { return m_Transition.IsPlaying(); }
    void EndTransition() { m_Transition.Finish(); }  ///< it is in its state at once
    /// A chest opens first: during a transition the drops wait for its end.
    void AddDropAction(Drops drops);

private:
    void OnActorLoadComplete() override;
    void OnRelease() override;

    void ShowState();
    void ShowChild(const std::string& name);
    void HideChild();
    void CreateHeldDrops();

    int m_State = -1;
    PlayOnce m_Transition;
    Ref<Transform> m_EffectTf;
    Drops m_DropNotify;
};

}  // namespace halcyon
