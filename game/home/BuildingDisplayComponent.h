#pragma once

#include "game/home/BuildingModelDisplay.h"
#include "game/home/CropModel.h"
#include "game/home/FootprintView.h"

namespace halcyon {

HALCYON_ENUM(WorkingState, Empty, Working, Complete)

/// What is seen of a building of the home. Its position is the lower left corner of its footprint.
class BuildingDisplayComponent final : public BuildingModelDisplay {
    HALCYON_CLASS(BuildingDisplayComponent, BuildingModelDisplay)
public:
    explicit BuildingDisplayComponent(GameEntity& entity) : Super(entity) {}

    // The entity has changed.
    void UpdateBuilding() { UpdateVariant(); }
    void UpdateVariant();
    void UpdateSkin() { Reload(); }
    void UpdateBuildingState() { Reload(); }

    Vector3 GetCenterPosition() const { return m_CenterPosition; }  ///< of the footprint, from its corner
    Vector3 GetCenterWorldPosition() const { return GetPosition() + m_CenterPosition; }
    Vector3 GetBonePosition(BoneEnum bone, bool local) override;  ///< always from its corner
    void Hang(Ref<Transform> node, BoneEnum bone, Completion onLoaded = {}) override;

    // ---- While the home is edited ----

    void ShowGrids() { m_Footprint.ShowCells(GetActorRoot()); }
    void HideGrids() { m_Footprint.HideCells(); }
    void UpdateGrid(int index, bool canPlace) { m_Footprint.MarkCell(index, canPlace); }
    void SetFoundationVisible(bool visible);
    void ShowBuilding() { SetHidden(false); }
    void HideBuilding() { SetHidden(true); }
    bool IsShow() const override { return Super::IsShow() && !m_IsHide; }
    void UpdateVisible() override;

    // ---- Work and crops ----

    void ChangeToEmpty() { ChangeLook(WorkingState::Empty); }
    void ChangeToWorking() { ChangeLook(WorkingState::Working); }
    void ChangeToComplete() { ChangeLook(WorkingState::Complete); }
    WorkingState GetWorkingLook() const { return m_Look; }
    void SetPlantId(int plantId) { m_PlantId = plantId; }  ///< it shows with the next state
    void SetPlantState(int state);
    void PlayHarvestInteractive();
    void StopHarvestInteractive();

    // ---- Coming and going ----

    void ChangeToBuild(Completion then);  ///< a building site takes its place, until the next
    void ChangeToBuildComplete();
    void Die() override;  ///< it outlasts its entity for that show

private:
    bool KnowsModel() const override;
    void LoadInto(Actor& actor, Completion then, bool async) override;
    bool HasWorkingLook() const override;
    void OnLoadComplete() override;
    void OnBuildShowOver() override;
    void UpdatePosition(Vector3 position) override;
    void OnEnd() override;

    void SetHidden(bool isHidden);
    void UpdateFoundation();
    void ChangeLook(WorkingState look);
    void UpdatePlant();
    Ptr<XEffect> PlayCropEffect(int number, bool autoDestroy);
    void GiveBackCrop();
    void OnLeaveScene(const Value&) { End(); }

    Vector3 m_CenterPosition;
    FootprintView m_Footprint;
    bool m_IsShowFoundation = false, m_IsHide = false;
    WorkingState m_Look = WorkingState::Empty;
    int m_PlantId = -1, m_PlantState = Plant::State_Empty;
    CropModel m_Crop;
    bool m_IsHarvested = false;  // from PlayHarvestInteractive on
    Ptr<XEffect> m_HarvestEffect;
    ActorLease m_BuildActor;
};

/// The model around what is being built. Whoever takes one ends it with `RemoveBuildingSite`.
ActorLease TakeBuildingSite(Vector3 position);
void RemoveBuildingSite(ActorLease& site);

}  // namespace halcyon
