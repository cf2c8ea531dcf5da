/*
 * Shows a building of the home: its model, the foundation under it, the crop on a field, and the
 * shows when it is built or removed. The building entity supplies the ids and the state that
 * LoadInto hands to the actor; once the model is there, OnLoadComplete adds the crop and sets up
 * the trigger of a door. Sizes and places are reckoned from m_CenterPosition, which UpdateVariant
 * sets before it reloads. Site, crop and harvest effect are held beside the model, and OnEnd gives
 * them back.
 */
#include "game/home/BuildingDisplayComponent.h"

#include <cmath>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeCells.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/stage/avatar/ActorFacade.h"

namespace halcyon {

namespace {

constexpr float kBuildSeconds = 3.4f, kDisappearSeconds = 3;
constexpr int kHasDoor = 1;                            // a sub type of the function buildings
constexpr int kWhileHarvested = 1, kAfterHarvest = 2;  // the last letters of a crop's effects

}  // namespace

// Builds the site that stands in for a building during its show, shared with the build state.
// Without an actor the lease comes back empty. Whoever holds the lease hands it to
// RemoveBuildingSite in the end.
ActorLease TakeBuildingSite(Vector3 position) {
    const Ref<Actor> actor = ActorFacade::loadActor();
    if (!actor) return {};
    actor->SetParent(GetSceneRoot(SceneRoot::Building));
    actor->LoadOther(GetTable<HomeBaseCTable>().buildAction, {}, true);
    actor->SetPosition(position);
    return ActorLease(actor);
}

void RemoveBuildingSite(ActorLease& site) {
    // The lease is emptied before the actor is destroyed, so an empty or already removed site does
    // nothing here.
    if (const Ref<Actor> actor = std::exchange(site, {}).Get()) actor->Destroy();
}

// ---- The model ----

bool BuildingDisplayComponent::KnowsModel() const {
    // LoadInto picks the model by the level id, so with 0 or less there is nothing to load.
    return AsHomeBuilding(GetEntity()).GetBuildingLevelId() > 0;
}

void BuildingDisplayComponent::LoadInto(Actor& actor, Completion then, bool async) {
    const HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    actor.LoadBuilding(building.GetBuildingLevelId(), building.GetBuildingVariantId(),
                       building.GetBuildingSkinId(), building.GetBuildingState(), std::move(then), async);
}

void BuildingDisplayComponent::OnLoadComplete() {
    // UpdatePlant does nothing before the model is loaded, so a crop that was set in the meantime
    // appears here.
    UpdatePlant();
    HomeBuildingEntity& building = AsHomeBuilding(GetEntity());
    if (building.GetBuildingType() != EBuildingType::Function) return;
    const BuildingCVO* row = GetTable<BuildingCTable>().getByID(building.GetBuildingId());
    if (row->buildingSubType != kHasDoor) return;
    // Set only now, since the Trigger bone comes with the model. A model without that bone puts
    // the trigger at the centre of the building.
    building.Get<RangeTriggerComponent>()->SetOffset(GetBonePosition(BoneEnum::Trigger, true));
    building.Get<RangeTriggerComponent>()->SetRange(0, row->answerRange);
}

void BuildingDisplayComponent::UpdateVariant() {
    const int variantId = AsHomeBuilding(GetEntity()).GetBuildingVariantId();
    const BuildingVariantCVO* variant = GetTable<BuildingVariantCTable>().getByID(variantId);
    // An unknown variant leaves centre, footprint and model as they were.
    if (!variant) return;
    const int width = variant->OccupySpaceWidth(), height = variant->OccupySpaceHeight();
    // The middle of the occupied cells, measured from their corner: 4 cells wide and 2 high gives
    // 2 cells along x and 1 along z. It is set before Reload, because what is placed after loading
    // uses it.
    m_CenterPosition = Vector3(float(width), 0, float(height)) * (HomeCells::CellSize / 2);
    m_Footprint.Resize(width, height);
    Reload();
}

void BuildingDisplayComponent::UpdatePosition(Vector3 position) {
    // The shift follows x + z and stays below 0.004: at x 3 and z 3 the remainder of 6 by 4 is 2,
    // and the building sinks by 0.002. A negative sum has a negative remainder and lifts it
    // instead. Model and foundation both get the shifted height.
    position.y -= 0.001f * std::fmod(position.x + position.z, 4.0f);  // neighbours never share a plane
    Super::UpdatePosition(position);
    m_Footprint.MoveFoundation(position);
}

Vector3 BuildingDisplayComponent::GetBonePosition(BoneEnum bone, bool) {
    const Ref<Transform> node = FindBone(bone);
    return node ? GetGroundOffset(*node) : m_CenterPosition;
}

void BuildingDisplayComponent::Hang(Ref<Transform> node, BoneEnum bone, Completion onLoaded) {
    Super::Hang(node, bone, std::move(onLoaded));
    // The root lies at the corner of the footprint, so what hangs there is moved to the middle.
    // Other bones keep the place that the base class gave.
    if (bone == BoneEnum::Root && node && m_Actor) node->SetLocalPosition(m_CenterPosition);
}

// ---- While the home is edited ----

void BuildingDisplayComponent::SetHidden(bool isHidden) {
    // Only a real change refreshes the view.
    if (std::exchange(m_IsHide, isHidden) != isHidden) UpdateVisible();
}

void BuildingDisplayComponent::UpdateVisible() {
    Super::UpdateVisible();
    UpdateFoundation();
}

void BuildingDisplayComponent::SetFoundationVisible(bool visible) {
    m_IsShowFoundation = visible;
    UpdateFoundation();
}

void BuildingDisplayComponent::UpdateFoundation() {
    // It shows when asked for, within the AOI and before release. Hiding the building through
    // SetHidden is not part of the condition.
    m_Footprint.ShowFoundation(m_IsShowFoundation && m_IsInAOI && !IsRelease(), GetPosition());
}

// ---- Work and crops ----

bool BuildingDisplayComponent::HasWorkingLook() const {
    const EBuildingType type = AsHomeBuilding(GetEntity()).GetBuildingType();
    return type == EBuildingType::Production || type == EBuildingType::Manufacture;
}

void BuildingDisplayComponent::ChangeLook(WorkingState look) {
    m_Look = look;
    SetWorking(look == WorkingState::Working);
}

void BuildingDisplayComponent::SetPlantState(int state) {
    const Ref<Plant> crop = m_Crop.Get();
    // A new kind of crop may come with the same state. If the field held crop 5 in state 1 and is
    // now to hold crop 7 in state 1, only the id on the standing crop tells the difference.
    const bool isOtherCrop = crop && crop->PlantId != m_PlantId;
    if (std::exchange(m_PlantState, state) != state || isOtherCrop) UpdatePlant();
}

// Brings the crop on the field in line with m_PlantId and m_PlantState. The right crop is only
// moved; otherwise the old one is given back and, unless the field is empty, one for the new state
// is taken.
void BuildingDisplayComponent::UpdatePlant() {
    if (m_PlantId < 1 || !IsLoaded()) return;
    const Ref<Plant> crop = m_Crop.Get();
    const Vector3 middle = GetActorRoot()->GetPosition() + m_CenterPosition;
    if (crop && crop->PlantId == m_PlantId && crop->State == m_PlantState)
        return crop->GetTransform()->SetPosition(middle);  // the field may have been turned

    // Played before the crop is given back, since its state is what tells that it stood ready for
    // harvest. The effect removes itself, so it is not kept.
    if (crop && crop->State == Plant::State_Harvest) PlayCropEffect(kAfterHarvest, true);
    GiveBackCrop();
    if (m_PlantState == Plant::State_Empty) return;
    if (const PlantCVO* row = GetTable<PlantCTable>().getByID(m_PlantId))
        m_Crop.Take(row->plantRes + std::to_string(m_PlantState), m_PlantId, m_PlantState, GetActorRoot(),
                    middle);
}

// Null where the crop has no row or no effect. With autoDestroy false the caller must keep the
// effect and release it, as PlayHarvestInteractive does. The number ends the file name, so an
// effect named "Leaf" with number 2 is read from "Effect/HomeEffect/Leaf2.prefab".
Ptr<XEffect> BuildingDisplayComponent::PlayCropEffect(int number, bool autoDestroy) {
    const PlantCVO* row = GetTable<PlantCTable>().getByID(m_PlantId);
    if (!row || TableUtil::isEmptyString(row->plantEffect)) return nullptr;
    const Ptr<XEffect> effect = EffectResFacade::CreateEffectAsync(
        Format("Effect/HomeEffect/{0}{1}.prefab", row->plantEffect, number), autoDestroy);
    effect->SetParent(GetActorRoot());
    effect->SetPosition(m_CenterPosition);
    return effect;
}

void BuildingDisplayComponent::PlayHarvestInteractive() {
    const Ref<Plant> crop = m_Crop.Get();
    if (!crop) return;
    // A second call starts afresh: the effect of the first is released here, before its pointer is
    // overwritten below.
    StopHarvestInteractive();
    m_IsHarvested = true;
    crop->PlayAnimation("wave", true);
    m_HarvestEffect = PlayCropEffect(kWhileHarvested, false);
}

void BuildingDisplayComponent::StopHarvestInteractive() {
    // The flag makes a repeated stop harmless, and a crop that was not being harvested keeps its
    // animation.
    if (!std::exchange(m_IsHarvested, false)) return;
    if (const Ref<Plant> crop = m_Crop.Get()) crop->PlayAnimation("idle", true);
    if (m_HarvestEffect) std::exchange(m_HarvestEffect, nullptr)->Release();
}

/// Its next field gets it as it was.
void BuildingDisplayComponent::GiveBackCrop() {
    // Comes before GiveBack, while m_Crop still leads to the crop whose animation has to return to
    // "idle".
    StopHarvestInteractive();
    m_Crop.GiveBack();
}

// ---- Coming and going ----

void BuildingDisplayComponent::ChangeToBuild(Completion then) {
    if (IsRelease()) return;
    // A site left from an earlier show goes first, so that there are never two.
    RemoveBuildingSite(m_BuildActor);
    m_BuildActor = TakeBuildingSite(GetCenterWorldPosition());
    StartBuildShow(kBuildSeconds, std::move(then));
    UpdateVisible();
}

void BuildingDisplayComponent::OnBuildShowOver() {
    PlayEffectAt(GetTable<HomeBaseCTable>().buildFinishEffect, GetCenterWorldPosition());
}

void BuildingDisplayComponent::ChangeToBuildComplete() {
    m_IsBuilding = false;
    RemoveBuildingSite(m_BuildActor);
    UpdateVisible();
}

void BuildingDisplayComponent::Die() {
    if (IsRelease() || IsLingering()) return;
    const BuildingCVO* row = GetTable<BuildingCTable>().getByID(AsHomeBuilding(GetEntity()).GetBuildingId());
    // Without an action for disappearing there is nothing to wait for, and the building does not
    // linger.
    if (!row || TableUtil::isEmptyString(row->buildingDisappearAction)) return;
    PlayAnimationWeak({row->buildingDisappearAction});
    // The model stays for 3 seconds to play the action. The scene may be left within that time,
    // hence the listener.
    EndAfter(kDisappearSeconds);
    Listen(GlobalEventDefine::On_Leave_Scene, {this, &BuildingDisplayComponent::OnLeaveScene});
}

void BuildingDisplayComponent::OnEnd() {
    Super::OnEnd();
    // A building may end in the middle of a show or a harvest, so the site goes too, and
    // GiveBackCrop also releases the harvest effect.
    m_Footprint.Destroy();
    RemoveBuildingSite(m_BuildActor);
    GiveBackCrop();
}

HALCYON_DESCRIBE(BuildingDisplayComponent) {
    using Self = BuildingDisplayComponent;
    type.Constructor<GameEntity&>()
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Method("UpdateVariant", &Self::UpdateVariant)
        .Method("UpdateSkin", &Self::UpdateSkin)
        .Method("UpdateBuildingState", &Self::UpdateBuildingState)
        .Method("GetCenterPosition", &Self::GetCenterPosition)
        .Method("GetCenterWorldPosition", &Self::GetCenterWorldPosition)
        .Method("UpdateGrid", &Self::UpdateGrid)
        .Method("ShowGrids", &Self::ShowGrids)
        .Method("HideGrids", &Self::HideGrids)
        .Method("SetFoundationVisible", &Self::SetFoundationVisible)
        .Method("ShowBuilding", &Self::ShowBuilding)
        .Method("HideBuilding", &Self::HideBuilding)
        .Method("SetPlantId", &Self::SetPlantId)
        .Method("SetPlantState", &Self::SetPlantState)
        .Method("ChangeToEmpty", &Self::ChangeToEmpty)
        .Method("ChangeToWorking", &Self::ChangeToWorking)
        .Method("ChangeToComplete", &Self::ChangeToComplete)
        .Method("ChangeToBuild", &Self::ChangeToBuild)
        .Method("ChangeToBuildComplete", &Self::ChangeToBuildComplete)
        .Method("PlayHarvestInteractive", &Self::PlayHarvestInteractive)
        .Method("StopHarvestInteractive", &Self::StopHarvestInteractive);
}

}  // namespace halcyon
