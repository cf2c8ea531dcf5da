#include "game/stage/avatar/portrait/RtCom_RoleCreate.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/RawImage.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void RtCom_RoleCreate::SetModel(ActorLease& slot, Ref<Transform> anchor, Ref<Actor> actor,
                                Ref<RawImage> image) {
    if (slot && slot.Get() != actor) slot->Destroy();
    slot = ActorLease(actor);
    if (!actor) return XLogger::LogWarn(kNoModel);
    Show(actor->GetObject(), anchor, image);
}

void RtCom_RoleCreate::ChooseGirl() {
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
    Tweens::KillAll(anchor);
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
