#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// What players and mercenaries have in common: they look like people, talk, ride and interact.
class CharacterEntity : public GameEntity {
    HALCYON_CLASS(CharacterEntity, GameEntity)
public:
    using Super::Super;

protected:
    void OnInitComponents() override;
    /// The end of every fill: the model, the title, and the idle state.
    void Appear(int replacementId, const api::data::PlayerModel& model, int sex, bool isSameJob);
};

}  // namespace halcyon
