/*
 * Holds the home as a grid of cells, row by row, and converts between cell indices, world
 * positions and terrain blocks of two by two cells. Create must come before the conversions, which
 * divide by the width. Occupy remembers the footprint of a building so that Vacate can later free
 * the same cells, and both tell the path finding about each cell they change.
 */
#include "game/home/HomeCells.h"

#include <algorithm>
#include <climits>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {
namespace {

/// Scripts may hand in any number; what does not fit is no index.
int Narrow(std::int64_t number) {
    return number < INT_MIN || number > INT_MAX ? -1 : int(number);
}

void PushWalkable(const HomeGrid& cell) {
    PathFindingManager::GetInstance()->ChangeGridWalkable(cell.IndexX, cell.IndexY, cell.Walkable());
}

void PushBuilding(const HomeGrid& cell) {
    PushWalkable(cell);
    // A way through a building counts as free ground and gets the tag 0, as does a cell that has
    // just been vacated.
    const bool isTagged = cell.IsGridOccupied() && !cell.BuidlingForceWalkable;
    PathFindingManager::GetInstance()->ChangeGridTag(cell.IndexX, cell.IndexY,
                                                     isTagged ? PathFindingManager::HomeBuildingAreaTag : 0);
}

}  // namespace

void HomeGrid::ClearBuilding() {
    BuildingId = 0;
    BuidlingWalkable = true;
    BuidlingForceWalkable = false;
}

// UnLocked is left alone: clearing what is on a cell does not lock it again.
void HomeGrid::Clear() {
    ClearBuilding();
    TerrainId = VariantId = 0;
    TerrainWalkable = true;
}

void HomeCells::Create(int width, int height) {
    if (std::min(width, height) < kLeastSide || std::max(width, height) > kGreatestSide)
        throw Error(Format("A home of {0} by {1} cells; a side has {2} to {3}", width, height, kLeastSide,
                           kGreatestSide));
    // The sides are checked first, so a bad size throws while the old grid is still whole.
    Release();
    m_Width = width;
    m_Height = height;
    m_Unlocked = kNothingUnlocked;
    m_Cells.reserve(std::size_t(width * height));
    // The order must match GetIndex: with a width of 40 the cell (3, 2) is number 83.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            m_Cells.push_back(Make<HomeGrid>(x, y));
}

void HomeCells::Release() {
    m_Cells.clear();
    m_Footprints.clear();
}

void HomeCells::Reset() {
    for (const Ptr<HomeGrid>& cell : m_Cells)
        cell->Clear();
}

// ---- Geometry ---------------------------------------------------------------------------------------------

int HomeCells::GetIndex(int x, int y) const {
    // Computed in 64 bits so that large numbers cannot overflow. The column is not checked: with a
    // width of 40, (45, 0) gives 45, which is the cell (5, 1).
    return Narrow(x + std::int64_t(y) * m_Width);
}

// Column and row are moved apart and checked, so a step over the edge gives null instead of a cell
// of the next row: with a width of 40, index 39 and offset (1, 0) lead to column 40.
HomeGrid* HomeCells::GetGridByOffset(int index, int offsetX, int offsetY) const {
    if (!GetGridByIndex(index)) return nullptr;
    const int x = Narrow(std::int64_t(offsetX) + index % m_Width);
    const int y = Narrow(std::int64_t(offsetY) + index / m_Width);
    return IsPositionValid(x, y) ? GetGridByXY(x, y) : nullptr;
}

Vector3 HomeCells::GridIndexToWorldPos(int index) const {
    return {float(index % m_Width) * CellSize, 0, float(index / m_Width) * CellSize};
}

// The range is tested before the cast, which cuts towards zero and would turn -0.5 into cell 0.
int HomeCells::WorldPosToGridIndex(Vector3 position) const {
    const float x = position.x / CellSize, y = position.z / CellSize;
    return 0 <= x && x < float(m_Width) && 0 <= y && y < float(m_Height) ? GetIndex(int(x), int(y)) : -1;
}

// With a width of 40, cell 83 is (3, 2); halved that is block column 1 in block row 1, so block 1
// * 20 + 1 = 21.
int HomeCells::HomeIndexToTerrainIndex(int index) const {
    return index / m_Width / 2 * (m_Width / 2) + index % m_Width / 2;
}

// Gives the block's cell with the lowest index: at a width of 40, block 21 starts at 2 * (1 + 40)
// = 82.
int HomeCells::TerrainIndexToHomeIndex(int block) const {
    const int columns = m_Width / 2;
    return Narrow(2 * (block % columns + std::int64_t(block / columns) * m_Width));
}

// With an odd side the last column or row belongs to no block and gives -1, such as column 40 of
// 41.
int HomeCells::FindBlock(int index) const {
    const HomeGrid* cell = GetGridByIndex(index);
    const bool isInBlock = cell && cell->IndexX / 2 < m_Width / 2 && cell->IndexY / 2 < m_Height / 2;
    return isInBlock ? HomeIndexToTerrainIndex(index) : -1;
}

// Block 21 at a width of 40 has the cells 82, 83, 122 and 123. A block out of range gives four
// nulls, so callers test each one.
std::array<HomeGrid*, 4> HomeCells::GetBlockCells(int block) const {
    if (block < 0 || block >= m_Width / 2 * (m_Height / 2)) return {};
    const int first = TerrainIndexToHomeIndex(block);
    return {GetGridByIndex(first), GetGridByIndex(first + 1), GetGridByIndex(first + m_Width),
            GetGridByIndex(first + m_Width + 1)};
}

// ---- Terrain and ranges -----------------------------------------------------------------------------------

int HomeCells::GetGridTerrainId(int index) const {
    const HomeGrid* cell = GetGridByIndex(index);
    return cell ? cell->TerrainId : 0;
}

void HomeCells::SetGridTerrainId(int index, int terrainId) {
    if (HomeGrid* cell = GetGridByIndex(index)) cell->TerrainId = terrainId;
}

// One id for each cell in index order; a shorter list leaves the remaining cells as they are, and
// surplus ids are ignored.
void HomeCells::SetTerrainIds(std::span<const int> terrains) {
    for (std::size_t i = 0, count = std::min(terrains.size(), m_Cells.size()); i < count; ++i)
        m_Cells[i]->TerrainId = terrains[i];
}

void HomeCells::SetTerrainGridTerrainId(int block, int terrainId) {
    for (HomeGrid* cell : GetBlockCells(block))
        if (cell) cell->TerrainId = terrainId;
}

void HomeCells::SetTerrainWalkable(int block, bool isWalkable) {
    for (HomeGrid* cell : GetBlockCells(block)) {
        if (!cell) continue;
        cell->TerrainWalkable = isWalkable;
        PushWalkable(*cell);
    }
}

void HomeCells::Unlock(CellRect range) {
    for (int y = range.minY; y <= range.maxY; ++y)
        for (int x = range.minX; x <= range.maxX; ++x)
            if (HomeGrid* cell = GetGridByXY(x, y)) {
                cell->UnLocked = true;
                PushWalkable(*cell);
            }
    // This is only the rectangle around all ranges: columns 0 to 3 and 8 to 11 give 0 to 11,
    // though 4 to 7 stay locked. Whether one cell is open is told by its UnLocked.
    m_Unlocked = {std::min(m_Unlocked.minX, range.minX), std::min(m_Unlocked.minY, range.minY),
                  std::max(m_Unlocked.maxX, range.maxX), std::max(m_Unlocked.maxY, range.maxY)};
}

// ---- Buildings --------------------------------------------------------------------------------------------

void HomeCells::Occupy(EntityId building, const Footprint& footprint) {
    // Frees the cells of the former place first, so a moved or changed building can simply be
    // occupied again.
    Vacate(building);
    if (m_Cells.empty()) return;
    m_Footprints[building] = footprint;
    for (int y = 0; y < footprint.height; ++y)
        for (int x = 0; x < footprint.width; ++x) {
            HomeGrid* cell = GetGridByOffset(footprint.origin, x, y);
            if (!cell) {
                XLogger::LogError(Format("grid is null-{0}-{1}-{2}", footprint.origin, x, y));
                continue;
            }
            cell->BuildingId = building;
            // Both rectangles count from the building's origin, not from the grid's. Open wins
            // over blocked: with columns 0 to 3 blocked and column 1 open, column 1 can be walked.
            cell->BuidlingForceWalkable = footprint.open.Contains(x, y);
            cell->BuidlingWalkable = cell->BuidlingForceWalkable || !footprint.blocked.Contains(x, y);
            PushBuilding(*cell);
        }
}

// Works from the remembered footprint, so it frees the right cells even after the building has
// moved. Extracting the entry makes a second call do nothing.
void HomeCells::Vacate(EntityId building) {
    const auto held = m_Footprints.extract(building);
    if (!held) return;
    const Footprint& footprint = held.mapped();
    for (int y = 0; y < footprint.height; ++y)
        for (int x = 0; x < footprint.width; ++x) {
            HomeGrid* cell = GetGridByOffset(footprint.origin, x, y);
            // A cell that another building has since taken over stays with that one.
            if (!cell || (cell->IsGridOccupied() && cell->BuildingId != building)) continue;
            cell->ClearBuilding();
            PushBuilding(*cell);
        }
}

// Walkable and IsGridOccupied are computed by methods but described as properties, so they are
// read by name like the fields.
HALCYON_DESCRIBE(HomeGrid) {
    type.Constructor<int, int>()
        .Property("IndexX", &HomeGrid::IndexX)
        .Property("IndexY", &HomeGrid::IndexY)
        .Property("TerrainId", &HomeGrid::TerrainId)
        .Property("BuildingId", &HomeGrid::BuildingId)
        .Property("VariantId", &HomeGrid::VariantId)
        .Property("TerrainWalkable", &HomeGrid::TerrainWalkable)
        .Property("UnLocked", &HomeGrid::UnLocked)
        .Property("BuidlingWalkable", &HomeGrid::BuidlingWalkable)
        .Property("BuidlingForceWalkable", &HomeGrid::BuidlingForceWalkable)
        .Property("Walkable", &HomeGrid::Walkable)
        .Property("IsGridOccupied", &HomeGrid::IsGridOccupied)
        .Method("Clear", &HomeGrid::Clear);
}

}  // namespace halcyon
