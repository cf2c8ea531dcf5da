#pragma once

#include "game/home/EBuildingType.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

class BuildingDisplayComponent;
class BuildingEditComponent;
class BuildingPetComponent;
class BuildingStateComponent;
class HomeBuildingUIComponent;

/// A building of the home. It is not in the registry: HomeBuildModule keeps, ticks and releases it.
class HomeBuildingEntity final : public GameEntity {
    HALCYON_CLASS(HomeBuildingEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    /// A missing row of level, building or variant is an Error, and nothing changes. So with the next.
    void SetBuildingLevelId(int levelId, int variantId, int skinId, int state);
    void ChangeVariant(int variantId);
    void ChangeSkin(int skinId, bool updateDisplay);
    void UpdateVariantData();  ///< how near the player must come to collect it

    int GetBuildingId() const { return m_BuildingId; }  ///< the key of its BuildingCVO
    int GetBuildingLevelId() const { return m_BuildingLevelId; }
    int GetBuildingVariantId() const { return m_BuildingVariantId; }
    int GetBuildingSkinId() const { return m_BuildingSkinId; }
    EBuildingType GetBuildingType() const { return m_BuildingType; }
    /// 0 standing, 1 to be repaired, 2 laid out, 3 to be picked up.
    int GetBuildingState() const { return m_BuildingState; }
    void SetBuildingState(int state) { m_BuildingState = state; }

private:
    void OnInitComponents() override;

    int m_BuildingId = 0, m_BuildingLevelId = 0, m_BuildingVariantId = 0, m_BuildingSkinId = 0;
    int m_BuildingState = 0;
    EBuildingType m_BuildingType{};
};

/// For its components and states; another kind is an Error.
inline HomeBuildingEntity& AsHomeBuilding(GameEntity& entity) {
    return Need(entity.As<HomeBuildingEntity>(), "a building of the home");
}

}  // namespace halcyon
