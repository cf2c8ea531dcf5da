#pragma once

#include <optional>
#include <vector>

#include "game/home/BuildingModelDisplay.h"
#include "game/home/CropModel.h"

namespace halcyon {

struct YardBuildingCVO;

/// Where in the world the pet of one station stands, and its crop.
class YardBuildingWorkstation final : public Counted {
    HALCYON_CLASS(YardBuildingWorkstation, Counted)
public:
    void SetWorkingPosition(Vector3 position) { m_WorkingPosition = position; }
    Vector3 GetWorkingPosition() const { return m_WorkingPosition; }
    void SetBuilding(Ref<Transform> building) { m_Building = building; }  ///< with which its crop is seen
    void SetPlantPosition(Vector3 position);                              ///< no crop shows before
    void SetPlant(int plantId);  ///< a key of "yardPlant"; 0 for none
    void Release() { m_Crop.GiveBack(); }

private:
    void UpdatePlant();

    Ref<Transform> m_Building;
    Vector3 m_WorkingPosition;
    std::optional<Vector3> m_PlantPosition;
    int m_PlantId = 0;
    CropModel m_Crop;
};

/// What is seen of a building of the yard. Stations count from 1; the first has the model's children "spot0"
/// and "plant0".
class YardBuildingDisplayComponent final : public BuildingModelDisplay {
    HALCYON_CLASS(YardBuildingDisplayComponent, BuildingModelDisplay)
public:
    explicit YardBuildingDisplayComponent(GameEntity& entity) : Super(entity) {}

    void InitBuilding(const YardBuildingCVO* row);
    void UpdateBuilding() { Reload(); }

    Vector3 GetStationPos(int stationIndex) const;  ///< zero for one that it does not have
    void SetWorkingStationPlant(int stationIndex, int plantId);
    void SetWorkingState(bool isWorking) { SetWorking(isWorking); }

    void ChangeToBuild(Completion then);
    void ChangeToBuildComplete();
    void ShowUpgradeEffect();

    Vector3 GetBonePosition(BoneEnum bone, bool local) override;
    std::string GetIdleName() const override { return {}; }
    std::string GetRunName() const override { return {}; }

private:
    bool KnowsModel() const override;
    void LoadInto(Actor& actor, Completion then, bool async) override;
    void OnLoadComplete() override;
    void OnBuildShowOver() override { ShowUpgradeEffect(); }
    void OnEnd() override;

    YardBuildingWorkstation* FindStation(int stationIndex) const;
    void ReleaseStations();

    const YardBuildingCVO* m_Row = nullptr;
    std::vector<Ptr<YardBuildingWorkstation>> m_Workstations;
};

}  // namespace halcyon
