#pragma once

#include "game/home/EBuildingType.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

struct YardBuildingCVO;
class BuildingPetComponent;
class YardBuildingDisplayComponent;
class YardBuildingStateComponent;
class YardBuildingUIComponent;

/// A building of the yard. Its id is the key of its row.
class YardBuildingEntity final : public GameEntity {
    HALCYON_CLASS(YardBuildingEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void InitWithConfig(const YardBuildingCVO* row);
    void UpdateBuilding();  ///< one that was given no state is a building site
    bool OnTapped() override;

    EBuildingType GetBuildingType() const { return m_BuildingType; }
    int GetBuildingState() const;

private:
    void OnInitComponents() override;

    EBuildingType m_BuildingType{};
};

/// For its components; another kind is an Error.
inline YardBuildingEntity& AsYardBuilding(GameEntity& entity) {
    return Need(entity.As<YardBuildingEntity>(), "a building of the yard");
}

}  // namespace halcyon
