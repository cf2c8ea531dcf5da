#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class YardBuildingEntity;

/// A pet that strolls about the home or the yard, or works at a building there.
class HomePetEntity final : public GameEntity {
    HALCYON_CLASS(HomePetEntity, GameEntity)
public:
    static constexpr int kEntityType = GameEntityType::HomePetEntity;
    using Super::Super;

    void initWithConfig(int petId);  ///< it waits off the map then; a missing row is an Error
    /// Without a building it strolls.
    void SetBuilding(YardBuildingEntity* building, int stationIndex, bool isWorking);
    void ChangeWorkState(bool isWorking);

    bool IsInBuilding() const { return GetWorkingBuilding(); }
    YardBuildingEntity* GetWorkingBuilding() const;
    int GetStationIndex() const { return m_StationIndex; }
    /// Who has taken it for work last. The server may name its new place before it empties the old one.
    const AbstractEntityComponent* GetEmployer() const { return m_Employer.Get(); }
    void SetEmployer(AbstractEntityComponent* employer) { m_Employer = employer; }

private:
    void OnInitComponents() override;

    Ref<GameEntity> m_WorkingBuilding;
    Ref<AbstractEntityComponent> m_Employer;
    int m_StationIndex = -1;
};

}  // namespace halcyon
