#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

class YardBuildingEntity;

/// A pet that strolls about the home or the yard, or works at a building there.
class HomePetEntity final : public GameEntity {
    HALCYON_CLASS(HomePetEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void initWithConfig(int petId);  ///< it waits off the map then; a missing row is an Error
    /// Without a building, of the home or the yard, it strolls.
    void SetBuilding(GameEntity* building, int stationIndex, bool isWorking);
    void ChangeWorkState(bool isWorking);

    bool IsInBuilding() const { return GetWorkingBuilding(); }
    YardBuildingEntity* GetWorkingBuilding() const;  ///< none in the home
    GameEntity* GetWorkplace() const { return m_Workplace.Get(); }
    int GetStationIndex() const { return m_StationIndex; }

private:
    void OnInitComponents() override;

    Ref<GameEntity> m_Workplace;
    int m_StationIndex = -1;
};

}  // namespace halcyon
