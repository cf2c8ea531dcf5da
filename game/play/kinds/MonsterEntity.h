#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

class MonsterEntity final : public GameEntity {
    HALCYON_CLASS(MonsterEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    /// Without its row: an Error. It has no name then, and its type and group are 0.
    void initMonsterSummary(const api::scene::AOINpcSummary& summary);

    const FightObjectCVO* GetRow() const { return m_CVO; }
    std::string GetName() const override;
    int GetObjectType() const;
    int GetGroupId() const;
    bool IsBoss() const;

    /// Some player is catching it as a pet.
    bool IsCapturing() const { return m_capturePetRoleId != 0; }
    const std::string& GetCapturingRoleName() const { return m_capturePetRoleName; }
    void CapturingSuccessToRemove();

private:
    void OnInitComponents() override;

    const FightObjectCVO* m_CVO = nullptr;
    EntityId m_capturePetRoleId = 0;
    std::string m_capturePetRoleName;
};

}  // namespace halcyon
