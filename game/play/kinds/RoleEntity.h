#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/kinds/CharacterEntity.h"

namespace halcyon {

/// A player.
class RoleEntity : public CharacterEntity {
    HALCYON_CLASS(RoleEntity, CharacterEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void initRoleSummary(const api::scene::AOIRoleSummary& summary);
    virtual void UpdateBaseLevel(int level);  ///< a rise is shown and heard
    int GetSex() const { return m_Sex; }

private:
    int m_Sex = 0;
};

}  // namespace halcyon
