#pragma once

#include "game/play/battle/BattleMessages.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Plays what a cast brings about: add-shows (bullets, warnings, impacts), and elements, each of which does
/// one thing to one target. Damage does not pass here. An element without rows, or without a target, is
/// passed over.
class SkillAddShowHandler final : public Counted {
    HALCYON_CLASS(SkillAddShowHandler, Counted)
public:
    void init() { m_TargetEntity = nullptr; }

    void playAddShow(const api::scene::SkillAddShowNotify& notify);
    void playBullet(const api::scene::CreateBulletNotify& notify);
    void endBullet(const api::scene::EndBulletNotify& notify);
    void playPosChangeAddShow(const api::scene::PosChangeNotify& notify);

    /// One that fails is logged, and the others go on.
    void executeElements(const api::scene::SkillElementNotify& notify, EntityId attackerId);
    /// On the last target.
    void executeElement(const api::scene::SkillElement& element, EntityId attackerId);

private:
    Ref<GameEntity> m_TargetEntity;
};

}  // namespace halcyon
