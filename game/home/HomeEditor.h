#pragma once

#include <functional>
#include <variant>

#include "engine/object/Value.h"
#include "game/home/EditGrid.h"
#include "game/home/HomeBuildings.h"
#include "game/home/HomeTerrain.h"

namespace com::brindle::halcyon::api::home {
class HomeSceneEditRequest;
}

namespace halcyon {

class HomeBorders;
class ItemList;

/// How one building differs from its record, for scripts. A cell of -1 is off the ground.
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

/// What the server does not have yet.
struct HomeChanges {
    bool IsEmpty() const { return buildings.IsEmpty() && grounds.IsEmpty(); }

    HomeLayout buildings;
    HomeTerrain::Changes grounds;
};

/// Rearranging the home. What is kept is how the player wants it: the layout here, the ground in HomeTerrain.
/// What is shown, sent and counted follows from that and from what the server has.
///
/// One tool at a time is in hand: nothing, a brush, or a building, which then holds no cells.
class HomeEditor {
public:
    using Building = HomeBuildingEntity;
    using Announce = std::function<void(int event, const Value& parameter)>;

    HomeEditor(HomeCells& cells, HomeTerrain& terrain, HomeBorders& borders, HomeBuildings& buildings,
               Announce announce);
    ~HomeEditor();

    void EnterEditMode();
    void LeaveEditMode();  ///< undoes all that is not saved
    void Release();        ///< at the end of the visit, after the buildings'
    bool IsEditMode() const { return m_IsEditing; }
    void MoveCameraRelative(float x, float y);
    void SetFoundationMode(bool isOpen);  ///< only plates are shown
    void SetStorageMode(bool isOpen) { m_TapStores = isOpen; }

    // Painting (HomeEditorPainting.cpp). The quota counts unsaved blocks; -1 is no limit.
    void EnterTerrainEditMode(int terrainId, int quota);
    void ChangeSelectedTerrain(int terrainId, int quota);
    void LeaveTerrainEditMode();
    bool IsTerrainEdit() const { return std::holds_alternative<Brush>(m_Tool); }
    void OnEditTerrainClick(int index);  ///< a second tap paints back
    void OnEditTerrainSwipe(int index);
    void PaintLine(int from, int to);  ///< from cell to cell; one outside the land is left out
    void ChangeTerrainBlock(int block, int terrainId);
    bool IsGridTerrainCanChange(int index, int terrainId) const;
    void GiveUpOnceTerrainChange();
    void GiveUpAllTerrainChange();

    // Buildings (HomeEditorCarrying.cpp)
    /// Picks up the building of that id. Without one it makes it; the id 0 gets one of ours.
    void EnterBuildingEditMode(EntityId id, int staticId, bool isCreate, int variantId);
    void LeaveBuildingEditMode();  ///< puts it back, or drops a new one
    bool IsBuildingEdit() const { return std::holds_alternative<Ptr<Building>>(m_Tool); }
    Building* GetSelectedBuilding() const;
    void OnEditGridClick(int index);
    void MoveBuilding(int index);
    void ExchangeBuilding(int variantId);
    void ChangeBuildingSkin(int skinId);
    bool PutDownBuilding();
    bool StoreBuilding();
    bool IsGridCanPlaceBuilding(int buildingId, int index, int offsetX, int offsetY) const;

    // The layout
    /// What finds no room in it any more goes back to where it stood. Answers how many those are.
    int ShowLayout();
    void FollowRecords();
    void GiveUpEdit();
    HomeChanges GetChanges() const;
    HomeChanges GetChangesWithHand();       ///< as if the building in hand had been put down
    int LayOn(const HomeChanges& changes);  ///< from an earlier visit; answers how many do not fit
    HomeChanges WriteRequest(api::home::HomeSceneEditRequest& request);  ///< answers what it holds
    void OnSaved(const HomeChanges& saved);

    bool HasEditCommand() const;
    bool IsBuildingArranged(EntityId id) const;
    int GetStoredBuildingCount(int buildingLevelId) const;   ///< that came onto the ground
    int GetPutBackBuildingCount(int buildingLevelId) const;  ///< that went into storage
    EntityId GetStoredBuilding(int buildingLevelId) const;   ///< the first of those, or 0
    void GetOpStoredBuilding(ItemList& levels) const;        ///< appends the levels of all of those

private:
    using Command = Ptr<BuildBuildingCommand>;
    struct Brush {
        int terrainId = 0, quota = -1;
    };

    void ShowModes();
    void OfferBuildings();
    void LayAside();
    Ptr<Building> MakeNew(EntityId id, int staticId, bool isCreate, int variantId);
    int CenterOn(int index) const;
    EntityId TakeTemporaryId();
    WantedBuilding& Want(Building& building);
    WantedBuilding& WantInPlace(Building& building);
    bool Store(Building& building);
    int ForgetSaved();
    bool HasServerBuilt(const WantedBuilding& wanted) const;
    void ShowBuilt(int index);
    bool MayPaint(const HomeGrid& cell, int terrainId) const;
    Command DescribeChange(EntityId id, const WantedBuilding& wanted) const;
    std::vector<Command> GetCommands() const;

    HomeCells& m_Cells;
    HomeTerrain& m_Terrain;
    HomeBorders& m_Borders;
    HomeBuildings& m_Buildings;
    const Announce m_Announce;

    HomeLayout m_Layout;
    std::variant<std::monostate, Brush, Ptr<Building>> m_Tool;
    bool m_IsEditing = false, m_ShowsPlans = false, m_TapStores = false;
    EditGrid m_CellGrid{1}, m_BlockGrid{2};
    EntityId m_LastTemporaryId = 0;
};

}  // namespace halcyon
