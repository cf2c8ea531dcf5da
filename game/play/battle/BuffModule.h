#pragma once

#include "game/play/Forward.h"
#include "game/play/battle/BattleMessages.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// Brings buffs to their entities and takes them away. For the own player's it raises On_Master_Buff_Change
/// with the BuffEntity.
class BuffModule final : public GameBaseModule {
    HALCYON_CLASS(BuffModule, GameBaseModule)
public:
    bool isBuff(const api::scene::SkillElement& element) const;
    void addBuff(GameEntity& entity, const api::scene::SkillElement& element);
    void removeBuff(EntityId targetId, std::uint64_t buffId);
    BuffComponent* getMasterBuffComponent() const;

private:
    void OnInit() override;
    void OnClientBuffRemoveNotify(const api::scene::BuffRemoveNotify& notify);
    void Announce(const GameEntity& owner, const Ptr<BuffEntity>& buff);
};

}  // namespace halcyon
