#pragma once

#include <optional>
#include <tuple>

#include "game/home/HomeBorders.h"
#include "game/home/HomeEditor.h"
#include "game/home/HomeSaving.h"
#include "game/home/HomeTerrain.h"
#include "game/home/PetPool.h"
#include "game/play/world/IHome.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// The home that the player is in, from InitHome to Clear. Scripts read the server's messages and feed it:
///
///     InitHome, SetTerrain, UpdateUnlockRanges, AddBuildingInfo...   then LoadHome; the scene waits for it
///     UpdateTerrain, UpdateUnlockRange, changed records              then UpdateBuilding
///
/// The work is done by its parts; to scripts their operations are the module's own.
class HomeBuildModule final : public GameBaseModule, public IHome {
    HALCYON_CLASS(HomeBuildModule, GameBaseModule)
public:
    static constexpr float CellSize = HomeCells::CellSize;
    float GetCellSize() const { return CellSize; }

    template <class Part>
    Part& GetPart() {
        return std::get<Part&>(std::tie(m_Cells, m_Terrain, m_Borders, m_Buildings, m_Editor));
    }

    void InitHome(EntityId owner, int level, int width, int height);
    void SetHomePlanId(int id) { m_PlanId = id; }
    void SetTerrain(const std::vector<int>& terrains) { m_Terrain.SetTerrain(terrains); }
    void UpdateTerrain(const std::vector<int>& terrains) { m_Terrain.UpdateTerrain(terrains); }
    void UpdateUnlockRanges(const std::vector<int>& rangeIds);
    void UpdateUnlockRange(int rangeId, bool isUpdate);  ///< `isUpdate`: camera and buildings follow
    void LoadHome();
    void LoadBuilding();
    void UpdateBuilding(bool updatePos);
    void ResetHome();  ///< records and cells; entities and the path graph stay
    void Clear() override;

    int GetWidth() const { return m_Cells.GetWidth(); }
    int GetHeight() const { return m_Cells.GetHeight(); }
    int GetHomeLevel() const { return m_Level; }
    void SetHomeLevel(int level);
    EntityId GetHomeOwner() const { return m_Owner; }
    bool IsSelfHome() const;
    GameBaseModule& AsModule() override { return *this; }
    bool IsEditMode() const override { return m_Editor.IsEditMode(); }
    bool IsTerrainEdit() const { return m_Editor.IsTerrainEdit(); }
    bool IsBuildingEdit() const { return m_Editor.IsBuildingEdit(); }
    void LeaveEditMode();
    void GiveUpEdit();

    // For the buildings' components
    Vector3 GridIndexToWorldPos(int index) const { return m_Cells.GridIndexToWorldPos(index); }
    bool IsGridCanPlaceBuilding(int buildingId, int index, int offsetX, int offsetY) const {
        return m_Editor.IsGridCanPlaceBuilding(buildingId, index, offsetX, offsetY);
    }
    void OccupyGrid(HomeBuildingEntity& building) {  ///< not one that hovers over the cells of others
        if (&building != m_Editor.GetSelectedBuilding()) m_Buildings.OccupyGrid(building);
    }
    bool CanBuildingUpgrade(int buildingLevelId) const;

    // To the server
    void RequestGetProduce(EntityId id);
    void CompleteBuilding(EntityId id);
    bool SaveHomeEdit();                                     ///< false when out of touch with the server
    bool IsSaving() const { return m_Saving.IsUnderWay(); }  ///< until the answer, or the end of the line
    void EditHomeResponse(int errorId, const Value& parameter);

    // What a Clear has dropped of the player's edit, as when the line breaks, can be laid on again here.
    bool HasDroppedEdit() const { return HasHome() && m_Saving.HasKept(GetPlace()); }
    int RestoreEdit() {  ///< answers how much of it does not fit any more
        return HasHome() ? m_Saving.LayOnKept(GetPlace()) : 0;
    }

    /// Each step of the own player within that range of such a building raises On_Enter_Building.
    void SetBuildingIdAndRange(int buildingId, float range) { m_Ranges[buildingId] = range; }
    std::optional<Vector3> FindBuildingCenter(EntityId id) const override;
    std::optional<Vector3> FindBuildingFront(int buildingId) const override;

    // Touches (HomeTouches.cpp)
    void OnTouchStart(Gesture touch) override;
    void OnSwipeTerrain(Gesture step) override;
    void OnTouchEnd(Gesture touch) override;
    void OnClickTerrain(Vector3 point) override;
    void OnSelectBuilding(HomeBuildingEntity& building);
    bool IsTouchBuilding(HomeBuildingEntity& building, int index) const {
        return FindGrip(building, index).has_value();
    }

    void UpdateCameraLimitSize();
    void OnTimerUpdate(int count);

private:
    void OnInit() override { Install(); }
    void OnDestroy() override;
    bool HasHome() const { return m_Cells.GetCount() > 0; }
    HomeSaving::Place GetPlace() const;
    void OnMasterMove(const Value&);
    void CheckNearBorder();
    int FindTouchedCell(const Gesture& gesture) const;
    using Grip = std::optional<std::pair<int, int>>;  // a cell of a footprint, from its origin
    Grip FindGrip(const HomeBuildingEntity& building, int index) const;

    HomeCells m_Cells;
    HomeTerrain m_Terrain{m_Cells};
    HomeBorders m_Borders{m_Cells};
    HomeBuildings m_Buildings{m_Cells};
    HomeEditor m_Editor{m_Cells, m_Terrain, m_Borders, m_Buildings,
                        [this](int event, const Value& parameter) { dispatchEvent(event, parameter); }};

    HomeSaving m_Saving{*this, m_Editor};
    EntityId m_Owner = 0;
    int m_Level = 0, m_PlanId = 0;
    TimedCall m_Tick;                 // in the own home
    OrderedMap<int, float> m_Ranges;  // by building id

    /// The one finger that paints, drags a building or moves the view.
    struct Finger {
        int id;
        int index;                   // of the cell below it, or -1
        Grip grip;                   // by which it drags the building in hand
        std::optional<int> painted;  // its stroke's last cell, one step behind it
    };
    std::optional<Finger> m_Finger;
};

/// The yard's: one place knows who strolls, waits or works.
template <>
PetPool& HomeBuildModule::GetPart<PetPool>();

}  // namespace halcyon
