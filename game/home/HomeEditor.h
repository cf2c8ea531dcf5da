#pragma once

#include <functional>

#include "engine/object/Value.h"
#include "game/home/EditGrid.h"
#include "game/home/HomeBuildings.h"

namespace com::brindle::halcyon::api::home {
class HomeSceneEditRequest;
}

namespace halcyon {

class HomeBorders;
class HomeTerrain;
class XDataList;

/// How one building differs from the last save. A cell of -1 is off the ground.
class BuildBuildingCommand final : public Counted {
    HALCYON_CLASS(BuildBuildingCommand, Counted)
public:
    bool IsMoved() const { return newIndex != oldIndex; }
    bool IsStored() const { return IsMoved() && newIndex < 0; }
    bool IsCmdInvalid() const {  ///< it ends as it began
        return !IsMoved() && (oldIndex < 0 || (oldSkinId == skinId && oldVariantId == variantId));
    }

    EntityId id = 0;
    int buildingLevelId = 0;
    int newIndex = -1, variantId = 0, skinId = 0;
    int oldIndex = -1, oldVariantId = 0, oldSkinId = 0;
    int lastIndex = 0;      ///< where it was last picked up
    bool isCreate = false;  ///< the server does not know it, and its id is ours
};

/// Rearranging the home: painting blocks, carrying buildings, and the commands that undo or save it. The
/// building in hand holds no cells.
class HomeEditor {
public:
    using Building = HomeBuildingEntity;
    using Announce = std::function<void(int event, const Value& parameter)>;

    HomeEditor(HomeModes& modes, HomeCells& cells, HomeTerrain& terrain, HomeBorders& borders,
               HomeBuildings& buildings, Announce announce);
    ~HomeEditor();

    void EnterEditMode();
    void LeaveEditMode();  ///< undoes all that is not saved
    void Release();        ///< the same, at the end of the visit
    void MoveCameraRelative(float x, float y);
    void SetFoundationMode(bool isOpen);
    void SetStorageMode(bool isOpen) { m_Modes.storage = isOpen; }

    // Painting (HomeEditorPainting.cpp). The quota counts unsaved blocks; -1 is no limit.
    void EnterTerrainEditMode(int terrainId, int quota);
    void ChangeSelectedTerrain(int terrainId, int quota);
    void LeaveTerrainEditMode();
    void OnEditTerrainClick(int index);  ///< a second tap paints back
    void OnEditTerrainSwipe(int index);
    void ChangeTerrainBlock(int block, int terrainId);
    bool IsGridTerrainCanChange(int index, int terrainId) const;

    // Buildings (HomeEditorCarrying.cpp)
    /// Picks up the building of that id. Without one it makes it; the id 0 gets one of ours.
    void EnterBuildingEditMode(EntityId id, int staticId, bool isCreate, int variantId);
    void LeaveBuildingEditMode();  ///< puts it back, or drops a new one
    Building* GetSelectedBuilding() const;
    void OnEditGridClick(int index);
    void MoveBuilding(int index);
    void ExchangeBuilding(int variantId);
    void ChangeBuildingSkin(int skinId);
    bool PutDownBuilding();
    bool StoreBuilding();
    bool IsGridCanPlaceBuilding(int buildingId, int index, int offsetX, int offsetY) const;

    // Commands
    void GiveUpEdit();
    /// Before the entities follow the records: what was not saved of them is forgotten.
    void YieldToRecords();
    void WriteRequest(api::home::HomeSceneEditRequest& request);
    void OnSaved();

    bool HasEditCommand() const;
    bool IsEdited(EntityId id) const { return m_Commands.Contains(id); }
    bool IsBuildingArranged(EntityId id) const;
    int GetStoredBuildingCount(int buildingLevelId) const;   ///< that came onto the ground
    int GetPutBackBuildingCount(int buildingLevelId) const;  ///< that went into storage
    EntityId GetStoredBuilding(int buildingLevelId) const;   ///< the first of those, or 0
    void GetOpStoredBuilding(XDataList& levels) const;       ///< appends the levels of all of those

private:
    void ShowBubbles(bool isShown);
    void ShowFoundations();
    void PickUp(Building& building);
    void PickUpNew(EntityId id, int staticId, bool isCreate, int variantId);
    void LetGo(Building& building);
    void PutBack();
    int CenterOn(int index) const;
    BuildBuildingCommand& CommandFor(Building& building);
    void Restore(Building& building, int index, int variantId, int skinId);
    static void Dress(Building& building, int variantId, int skinId);
    void ReplaceTemporary(EntityId id);
    void GiveUpBuildingChange();

    HomeModes& m_Modes;
    HomeCells& m_Cells;
    HomeTerrain& m_Terrain;
    HomeBorders& m_Borders;
    HomeBuildings& m_Buildings;
    const Announce m_Announce;

    EditGrid m_CellGrid{1}, m_BlockGrid{2};
    int m_SelectedTerrain = 0, m_Quota = -1;
    Ptr<Building> m_InHand;
    EntityId m_LastTemporaryId = 0;
    OrderedMap<EntityId, Ptr<BuildBuildingCommand>> m_Commands;
    OrderedSet<EntityId> m_Sent;  // the buildings that a request of this visit has named
};

}  // namespace halcyon
