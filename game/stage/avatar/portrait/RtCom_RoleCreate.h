#pragma once

#include "game/stage/avatar/ActorLease.h"
#include "ui/media/RtCom.h"

namespace halcyon {

/// The rig with a girl and a boy: the chosen one comes to the front, and the other steps back to a side.
class RtCom_RoleCreate final : public RtComBase {
    HALCYON_CLASS(RtCom_RoleCreate, RtComBase)
public:
    // The actor is the rig's from now on; the one before goes back to its pool.
    void setModelGirl(Ref<Actor> actor, Ref<RawImage> image) { SetModel(m_Girl, m_GirlPos, actor, image); }
    void setModelBoy(Ref<Actor> actor, Ref<RawImage> image) { SetModel(m_Boy, m_BoyPos, actor, image); }

    void ChooseGirl();
    void ChooseBoy();

private:
    /// Two legs; the actor turns between them.
    struct Way {
        Vector3 half, end;
        float firstShare;  ///< of the time
        FacingDir facing;
    };

    void SetModel(ActorLease& slot, Ref<Transform> anchor, Ref<Actor> actor, Ref<RawImage> image);
    void Move(Ref<Transform> anchor, ActorLease actor, const Way& way) const;

    Ref<Transform> m_GirlPos, m_BoyPos;
    ActorLease m_Girl, m_Boy;
    Vector3 m_PointCenter{0, -1, 2};
    Vector3 m_PointGirl{-0.8f, -1, 4}, m_PointGirlHalf{-0.65f, -1, 3};
    Vector3 m_PointBoy{0.8f, -1, 4}, m_PointBoyHalf{0.65f, -1, 3};
    float m_MoveDuration = 1.5f;
    float timeWeight = 0.5f;  // the share of the leg at the back
};

}  // namespace halcyon
