#pragma once

#include <array>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

/// One cell of the home.
class HomeGrid final : public Counted {
    HALCYON_CLASS(HomeGrid, Counted)
public:
    HomeGrid(int x, int y) : IndexX(x), IndexY(y) {}

    bool Walkable() const {
        return UnLocked && (BuidlingForceWalkable || (TerrainWalkable && BuidlingWalkable));
    }
    bool IsGridOccupied() const { return BuildingId != 0; }
    void ClearBuilding();
    void Clear();  ///< all but its place and UnLocked

    int IndexX, IndexY;
    int TerrainId = 0;  ///< a key of "earth"; 0 for none
    int VariantId = 0;  ///< kept for the scripts
    EntityId BuildingId = 0;
    bool UnLocked = false, TerrainWalkable = true;
    bool BuidlingWalkable = true, BuidlingForceWalkable = false;
};

/// Cells from a first to a last one, both included. By default none.
struct CellRect {
    int minX = 0, minY = 0, maxX = -1, maxY = -1;
    bool Contains(int x, int y) const { return minX <= x && x <= maxX && minY <= y && y <= maxY; }
};

/// What a building does to the ground. The rectangles count from its origin.
struct Footprint {
    int origin = -1, width = 0, height = 0;
    CellRect blocked, open;  ///< where they overlap it is open
};

/// The home's cells, kept in step with the path graph, whose node (x, y) is cell (x, y). A cell's index is
/// x + y * width; a block is 2 by 2 cells. An index outside its range gives nothing, and changes nothing.
class HomeCells {
public:
    static constexpr float CellSize = 0.5f;
    static constexpr int kLeastSide = 2, kGreatestSide = 1024;

    void Create(int width, int height);  ///< all locked
    void Release();                      ///< the size stays
    void Reset();                        ///< clears each cell; the graph is not told

    int GetWidth() const { return m_Width; }
    int GetHeight() const { return m_Height; }
    int GetCount() const { return int(m_Cells.size()); }

    int GetIndex(int x, int y) const;
    int IndexOf(const HomeGrid& cell) const { return GetIndex(cell.IndexX, cell.IndexY); }
    bool IsPositionValid(int x, int y) const { return 0 <= x && x < m_Width && 0 <= y && y < m_Height; }
    HomeGrid* GetGridByIndex(int index) const {
        return 0 <= index && index < GetCount() ? m_Cells[std::size_t(index)].Get() : nullptr;
    }
    HomeGrid* GetGridByXY(int x, int y) const { return GetGridByIndex(GetIndex(x, y)); }
    HomeGrid* GetGridByOffset(int index, int offsetX, int offsetY) const;  ///< never in another row
    Vector3 GridIndexToWorldPos(int index) const;                          ///< its corner of least x and z
    int WorldPosToGridIndex(Vector3 position) const;                       ///< -1 outside

    int HomeIndexToTerrainIndex(int index) const;
    int TerrainIndexToHomeIndex(int block) const;
    int FindBlock(int index) const;  ///< -1 also for the last column or row of an odd size
    std::array<HomeGrid*, 4> GetBlockCells(int block) const;  ///< all four or none

    int GetGridTerrainId(int index) const;
    void SetGridTerrainId(int index, int terrainId);
    void SetTerrainIds(std::span<const int> terrains);  ///< as far as both reach
    void SetTerrainGridTerrainId(int block, int terrainId);
    void SetTerrainWalkable(int block, bool isWalkable);

    void Unlock(CellRect range);  ///< past the right edge it reaches into the next row
    /// Bounds all that was unlocked.
    CellRect GetUnlockedRect() const { return m_Unlocked; }

    /// A building holds one footprint at a time, and gives back exactly that, whatever it has become since.
    void Occupy(EntityId building, const Footprint& footprint);
    void Vacate(EntityId building);

private:
    static constexpr CellRect kNothingUnlocked{99999, 99999, 0, 0};

    int m_Width = 156, m_Height = 72;
    std::vector<Ptr<HomeGrid>> m_Cells;
    CellRect m_Unlocked = kNothingUnlocked;
    std::unordered_map<EntityId, Footprint> m_Footprints;
};

}  // namespace halcyon
