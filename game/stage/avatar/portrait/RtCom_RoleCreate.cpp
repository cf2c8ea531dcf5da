/*
 * Moves two actors between a place in front and one at the back on either side. setModelGirl and
 * setModelBoy put an actor into its slot and show it at its anchor. ChooseGirl and ChooseBoy then
 * send both anchors off at once, each in two legs by way of a half point. It is the anchors that
 * move, so a choice also works while a slot is empty.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/RawImage.h"
#include "framework/log/XLogger.h"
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
    // The half points make the path bow outwards: midway between 0 and 0.8 would be 0.4, but they
    // lie at 0.65.
    Vector3 m_PointGirl{-0.8f, -1, 4}, m_PointGirlHalf{-0.65f, -1, 3};
    Vector3 m_PointBoy{0.8f, -1, 4}, m_PointBoyHalf{0.65f, -1, 3};
    float m_MoveDuration = 1.5f;
    float timeWeight = 0.5f;  // the share of the leg at the back
};

void RtCom_RoleCreate::SetModel(ActorLease& slot, Ref<Transform> anchor, Ref<Actor> actor,
                                Ref<RawImage> image) {
    // The same actor handed in again is kept; a different one is released here, before the slot
    // loses sight of it.
    if (slot && slot.Get() != actor) slot->Destroy();
    slot = ActorLease(actor);
    // By now the slot has been emptied, so a null actor takes the old one away and shows nothing
    // new.
    if (!actor) return XLogger::LogWarn(kNoModel);
    Show(actor->GetObject(), anchor, image);
}

void RtCom_RoleCreate::ChooseGirl() {
    // The chosen one starts with the leg at the back, the other one with the leg in front, hence
    // timeWeight here and 1 - timeWeight below. With 0.4 of 1.5 seconds, the girl takes 0.6 and
    // then 0.9, the boy 0.9 and then 0.6, and both arrive together.
    Move(m_GirlPos, m_Girl, {m_PointGirlHalf, m_PointCenter, timeWeight, FacingDir::Right});
    Move(m_BoyPos, m_Boy, {m_PointBoyHalf, m_PointBoy, 1 - timeWeight, FacingDir::Right});
}

void RtCom_RoleCreate::ChooseBoy() {
    Move(m_BoyPos, m_Boy, {m_PointBoyHalf, m_PointCenter, timeWeight, FacingDir::Right});
    Move(m_GirlPos, m_Girl, {m_PointGirlHalf, m_PointGirl, 1 - timeWeight, FacingDir::Left});
}

void RtCom_RoleCreate::Move(Ref<Transform> anchor, ActorLease actor, const Way& way) const {
    if (!anchor) return;
    const float first = m_MoveDuration * way.firstShare, second = m_MoveDuration - first;
    // A choice may come while the last one is still under way; two moves would pull the same
    // anchor to different places.
    Tweens::KillAll(anchor);
    // The callback holds its own copy of the lease, so an actor put into the slot on the way is
    // not turned by this move.
    Tweens::MoveLocally(anchor, way.half, first)->SetEase(Ease::Linear)->OnComplete([=] {
        if (actor) actor->FaceTo(way.facing);
        Tweens::MoveLocally(anchor, way.end, second)->SetEase(Ease::Linear);
    });
}

HALCYON_DESCRIBE(RtCom_RoleCreate) {
    using Self = RtCom_RoleCreate;
    type.Setting("m_GirlPos", &Self::m_GirlPos)
        .Setting("m_BoyPos", &Self::m_BoyPos)
        .Setting("m_PointCenter", &Self::m_PointCenter)
        .Setting("m_PointGirl", &Self::m_PointGirl)
        .Setting("m_PointGirlHalf", &Self::m_PointGirlHalf)
        .Setting("m_PointBoy", &Self::m_PointBoy)
        .Setting("m_PointBoyHalf", &Self::m_PointBoyHalf)
        .Setting("m_MoveDuration", &Self::m_MoveDuration)
        .Setting("timeWeight", &Self::timeWeight)
        .Method("setModelGirl", &Self::setModelGirl)
        .Method("setModelBoy", &Self::setModelBoy)
        .Method("ChooseGirl", &Self::ChooseGirl)
        .Method("ChooseBoy", &Self::ChooseBoy);
}

}  // namespace halcyon
