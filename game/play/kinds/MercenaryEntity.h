#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/kinds/CharacterEntity.h"

namespace halcyon {

/// A hired fighter; its master is the player who has called it.
class MercenaryEntity final : public CharacterEntity {
    HALCYON_CLASS(MercenaryEntity, CharacterEntity)
public:
    static const int kEntityType;
    using Super::Super;

    /// Without its row: an Error.
    void initWithSummary(const api::scene::AOIMercenarySummary& summary);
    std::string GetName() const override;
};

}  // namespace halcyon
