/*
 * Describes the home to scripts, with HomeBuildModule as the single object they talk to. Members
 * of the module are bound directly, while operations of its parts, from cells and terrain to
 * editor and pets, go through kOfPart and look like the module's own. A script therefore does not
 * see which part does the work. For a maintainer the part matters, since it decides which checks
 * and follow-up steps a call passes through: several names exist both on a part and on the module
 * or the editor.
 */
#include "engine/events/Gestures.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/Forwarding.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomePetEntity.h"

// The home as scripts see it: one module.
namespace halcyon {
namespace {

/// An operation of a part, as one of the module.
template <auto operation>
constexpr auto kOfPart = kPartOf<HomeBuildModule, operation>;

// Older scripts still call these; homes are kept by the server.
void SaveToFile(HomeBuildModule&) {}
// The three numbers are accepted and ignored, so that old calls still match.
void CreateHomeInit(HomeBuildModule&, int, int, int) {}

}  // namespace

// The quoted names are what scripts use. The compiler checks the member on the right but not the
// text on the left, so a member can be renamed freely in C++ as long as its quoted name stays;
// changing that text breaks the scripts that use it.
HALCYON_DESCRIBE(HomeBuildModule) {
    using Self = HomeBuildModule;
    // CellSize is offered twice, as a constant of the type and as a property read from a module.
    // HomeLevel has a setter beside its getter; the other properties in this chain have a getter
    // alone. SetTerrain and UpdateTerrain are bound to the module's own methods here, not to those
    // of the same name in HomeTerrain.
    type.Constant("CellSize", CellSize)
        .Property("CellSize", &Self::GetCellSize)
        .Property("Width", &Self::GetWidth)
        .Property("Height", &Self::GetHeight)
        .Property("HomeLevel", &Self::GetHomeLevel, &Self::SetHomeLevel)
        .Property("HomeOwner", &Self::GetHomeOwner)
        .Property("IsEditMode", &Self::IsEditMode)
        .Property("IsTerrainEdit", &Self::IsTerrainEdit)
        .Property("IsBuildingEdit", &Self::IsBuildingEdit)
        .Property("IsSaving", &Self::IsSaving)
        .Method("InitHome", &Self::InitHome)
        .Method("SetHomePlanId", &Self::SetHomePlanId)
        .Method("SetTerrain", &Self::SetTerrain)
        .Method("UpdateTerrain", &Self::UpdateTerrain)
        .Method("UpdateUnlockRanges", &Self::UpdateUnlockRanges)
        .Method("UpdateUnlockRange", &Self::UpdateUnlockRange)
        .Method("LoadHome", &Self::LoadHome)
        .Method("LoadBuilding", &Self::LoadBuilding)
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Method("ResetHome", &Self::ResetHome)
        .Method("Clear", &Self::Clear)
        .Method("IsSelfHome", &Self::IsSelfHome)
        .Method("CanBuildingUpgrade", &Self::CanBuildingUpgrade)
        .Method("RequestGetProduce", &Self::RequestGetProduce)
        .Method("CompleteBuilding", &Self::CompleteBuilding)
        .Method("LeaveEditMode", &Self::LeaveEditMode)
        .Method("GiveUpEdit", &Self::GiveUpEdit)
        .Method("SaveHomeEdit", &Self::SaveHomeEdit)
        .Method("EditHomeResponse", &Self::EditHomeResponse)
        .Method("HasDroppedEdit", &Self::HasDroppedEdit)
        .Method("RestoreEdit", &Self::RestoreEdit)
        .Method("SetBuildingIdAndRange", &Self::SetBuildingIdAndRange)
        .Method("OnTouchStart", &Self::OnTouchStart)
        .Method("OnSwipeTerrain", &Self::OnSwipeTerrain)
        .Method("OnClickTerrain", &Self::OnClickTerrain)
        .Method("OnSelectBuilding", &Self::OnSelectBuilding)
        .Method("IsTouchBuilding", &Self::IsTouchBuilding)
        .Method("UpdateCameraLimitSize", &Self::UpdateCameraLimitSize)
        .Method("OnTimerUpdate", &Self::OnTimerUpdate)
        .Extension("SaveToFile", &SaveToFile)
        .Extension("CreateHomeInit", &CreateHomeInit);

    // Mind which index an operation takes. SetTerrainGridTerrainId and SetTerrainWalkable get the
    // number of a block of 2 by 2 cells, as HomeTerrain passes it, whereas GetGridTerrainId takes
    // that of a single cell. The operation is a template argument, so an overloaded one could not
    // be named here without a cast that picks the overload.
    type.Extension("GetIndex", kOfPart<&HomeCells::GetIndex>)
        .Extension("GetGridByXY", kOfPart<&HomeCells::GetGridByXY>)
        .Extension("IsPositionValid", kOfPart<&HomeCells::IsPositionValid>)
        .Extension("GetGridByIndex", kOfPart<&HomeCells::GetGridByIndex>)
        .Extension("GetGridByOffset", kOfPart<&HomeCells::GetGridByOffset>)
        .Extension("GridIndexToWorldPos", kOfPart<&HomeCells::GridIndexToWorldPos>)
        .Extension("WorldPosToGridIndex", kOfPart<&HomeCells::WorldPosToGridIndex>)
        .Extension("HomeIndexToTerrainIndex", kOfPart<&HomeCells::HomeIndexToTerrainIndex>)
        .Extension("TerrainIndexToHomeIndex", kOfPart<&HomeCells::TerrainIndexToHomeIndex>)
        .Extension("GetGridTerrainId", kOfPart<&HomeCells::GetGridTerrainId>)
        .Extension("SetGridTerrainId", kOfPart<&HomeCells::SetGridTerrainId>)
        .Extension("SetTerrainGridTerrainId", kOfPart<&HomeCells::SetTerrainGridTerrainId>)
        .Extension("SetTerrainWalkable", kOfPart<&HomeCells::SetTerrainWalkable>);

    // Painting is left out on purpose of this group: HomeTerrain::ChangeTerrainBlock checks the
    // range but neither the earth rules nor the quota. Scripts get the editor's operation of that
    // name further down.
    type.Extension("LoadTerrain", kOfPart<&HomeTerrain::LoadTerrain>)
        .Extension("GetTerrainChangeCount", kOfPart<&HomeTerrain::GetTerrainChangeCount>);

    type.Extension("SetAllBorderWallVisible", kOfPart<&HomeBorders::SetAllBorderWallVisible>);

    // These reach HomeBuildings without passing through the editor. Operations of the editing
    // tools, such as MoveBuilding, PutDownBuilding and StoreBuilding, are bound to HomeEditor in
    // the next group.
    type.Extension("AddBuildingInfo", kOfPart<&HomeBuildings::AddBuildingInfo>)
        .Extension("UpdateBuildingPlanData", kOfPart<&HomeBuildings::UpdateBuildingPlanData>)
        .Extension("AddProduceInfo", kOfPart<&HomeBuildings::AddProduceInfo>)
        .Extension("GetBuildingInfo", kOfPart<&HomeBuildings::GetBuildingInfo>)
        .Extension("GetBuildingInfos", kOfPart<&HomeBuildings::GetBuildingInfos>)
        .Extension("RemoveBuildingInfo", kOfPart<&HomeBuildings::RemoveBuildingInfo>)
        .Extension("UpdateBuildingEntity", kOfPart<&HomeBuildings::UpdateBuildingEntity>)
        .Extension("UpdateBuildingState", kOfPart<&HomeBuildings::UpdateBuildingState>)
        .Extension("GetNearestBuilding", kOfPart<&HomeBuildings::GetNearestBuilding>)
        .Extension("GetBuildingEntity", kOfPart<&HomeBuildings::GetBuildingEntity>)
        .Extension("GetDefaultVariantId", kOfPart<&HomeBuildings::GetDefaultVariantId>)
        .Extension("GetBuildingUpgradeId", kOfPart<&HomeBuildings::GetBuildingUpgradeId>)
        .Extension("OccupyGrid", kOfPart<&HomeBuildings::OccupyGrid>)
        .Extension("VacateGrid", kOfPart<&HomeBuildings::VacateGrid>)
        .Extension("SetBuildingPosition", kOfPart<&HomeBuildings::SetBuildingPosition>);

    // ChangeTerrainBlock is the editor's, with its checks, its tips and its event. The two GiveUp
    // operations are the editor's too, because they show the layout again after the ground has
    // changed back; bound to HomeTerrain they would skip that. HasEditCommand is a property among
    // extensions, so scripts read it without a call.
    type.Extension("EnterEditMode", kOfPart<&HomeEditor::EnterEditMode>)
        .Extension("MoveCameraRelative", kOfPart<&HomeEditor::MoveCameraRelative>)
        .Extension("SetFoundationMode", kOfPart<&HomeEditor::SetFoundationMode>)
        .Extension("SetStorageMode", kOfPart<&HomeEditor::SetStorageMode>)
        .Extension("EnterTerrainEditMode", kOfPart<&HomeEditor::EnterTerrainEditMode>)
        .Extension("ChangeSelectedTerrain", kOfPart<&HomeEditor::ChangeSelectedTerrain>)
        .Extension("LeaveTerrainEditMode", kOfPart<&HomeEditor::LeaveTerrainEditMode>)
        .Extension("OnEditTerrainClick", kOfPart<&HomeEditor::OnEditTerrainClick>)
        .Extension("OnEditTerrainSwipe", kOfPart<&HomeEditor::OnEditTerrainSwipe>)
        .Extension("ChangeTerrainBlock", kOfPart<&HomeEditor::ChangeTerrainBlock>)
        .Extension("IsGridTerrainCanChange", kOfPart<&HomeEditor::IsGridTerrainCanChange>)
        .Extension("EnterBuildingEditMode", kOfPart<&HomeEditor::EnterBuildingEditMode>)
        .Extension("LeaveBuildingEditMode", kOfPart<&HomeEditor::LeaveBuildingEditMode>)
        .Extension("GetSelectedBuilding", kOfPart<&HomeEditor::GetSelectedBuilding>)
        .Extension("OnEditGridClick", kOfPart<&HomeEditor::OnEditGridClick>)
        .Extension("MoveBuilding", kOfPart<&HomeEditor::MoveBuilding>)
        .Extension("ExchangeBuilding", kOfPart<&HomeEditor::ExchangeBuilding>)
        .Extension("ChangeBuildingSkin", kOfPart<&HomeEditor::ChangeBuildingSkin>)
        .Extension("PutDownBuilding", kOfPart<&HomeEditor::PutDownBuilding>)
        .Extension("StoreBuilding", kOfPart<&HomeEditor::StoreBuilding>)
        .Extension("IsGridCanPlaceBuilding", kOfPart<&HomeEditor::IsGridCanPlaceBuilding>)
        .Extension("GiveUpOnceTerrainChange", kOfPart<&HomeEditor::GiveUpOnceTerrainChange>)
        .Extension("GiveUpAllTerrainChange", kOfPart<&HomeEditor::GiveUpAllTerrainChange>)
        .Property("HasEditCommand", kOfPart<&HomeEditor::HasEditCommand>)
        .Extension("IsBuildingArranged", kOfPart<&HomeEditor::IsBuildingArranged>)
        .Extension("GetStoredBuildingCount", kOfPart<&HomeEditor::GetStoredBuildingCount>)
        .Extension("GetPutBackBuildingCount", kOfPart<&HomeEditor::GetPutBackBuildingCount>)
        .Extension("GetStoredBuilding", kOfPart<&HomeEditor::GetStoredBuilding>)
        .Extension("GetOpStoredBuilding", kOfPart<&HomeEditor::GetOpStoredBuilding>);

    // Most names differ from those in PetPool, so a search for the script's name does not find the
    // code: GetHomePet is Take, RemovePetAt is SendToWait, and ChangeStrollingPet is Swap.
    type.Extension("AddHomePet", kOfPart<&PetPool::Add>)
        .Extension("AddNewPet", kOfPart<&PetPool::AddAt>)
        .Extension("RemoveHomePet", kOfPart<&PetPool::Remove>)
        .Extension("GetHomePet", kOfPart<&PetPool::Take>)
        .Extension("GiveBackPet", kOfPart<&PetPool::GiveBack>)
        .Extension("CreatePet", kOfPart<&PetPool::Create>)
        .Extension("TransferToRandomPos", kOfPart<&PetPool::PutAnywhere>)
        .Extension("RemovePetAt", kOfPart<&PetPool::SendToWait>)
        .Extension("ChangeStrollingPet", kOfPart<&PetPool::Swap>);
}

}  // namespace halcyon
