#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// A pet that goes with its master, fights, and works on things.
class FightPetEntity final : public GameEntity {
    HALCYON_CLASS(FightPetEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    /// Without its row: an Error.
    void initWithSummary(const api::scene::AOIPetSummary& summary);
    void updateWithSummary(const api::scene::AOIPetSummary& summary);
    /// An id below 1 ends the work. Word of what it does already only sends it back if it has come to rest.
    void ChangeInteract(int interactId, EntityId targetId);

    std::string GetName() const override;

private:
    void OnInitComponents() override;

    const PetCVO* m_PetCVO = nullptr;
    int m_InteractId = 0;
    EntityId m_InteractTargetId = 0;
};

}  // namespace halcyon
