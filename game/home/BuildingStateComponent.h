#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class HomeBuildingInfo;

/// Makes a building of the home look as its record and the server's clock say: model, crop, bubble and pet.
class BuildingStateComponent final : public AbstractEntityComponent {
    HALCYON_PART(BuildingStateComponent, AbstractEntityComponent)
public:
    explicit BuildingStateComponent(GameEntity& entity);
    ~BuildingStateComponent() override;

    void UpdateBuildingInfo(HomeBuildingInfo& info);
    void ShowBuildingAnimation();  ///< of one that the player has just placed
    void ShowProduction();         ///< what had to wait while it was being built

    bool IsBuilding() const;
    bool CanHarvest() const;  ///< a first unit is ready
    bool CanStore() const;
    bool CanGrow() const;

private:
    void ShowEmpty();
    void ShowWorking();
    void ShowComplete();
    void ShowHarvest();
    void UpdatePet();
    void OnSecond();
    void OnBuilt();
    bool IsAllDone() const;

    Ptr<HomeBuildingInfo> m_BuildingInfo;
    TimedCall m_EachSecond;  // while it produces
};

}  // namespace halcyon
