/*
 * Turns taps and strokes on the ground into new terrain for blocks, and holds the rules for what
 * may be painted and what may stand there. The Brush in m_Tool carries the terrain id and its
 * quota; without one, taps and strokes paint nothing. Both ways end in ChangeTerrainBlock, which
 * asks the cells and the quota first, then writes to m_Terrain and announces the edit.
 */
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "framework/constants/GmSwitch.h"
#include "framework/events/EventIds.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/home/HomeEditor.h"
#include "game/home/HomeTerrain.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

// The ground: what may be painted where, and what may stand on it.
namespace halcyon {
namespace {

void ShowTip(std::string_view key) {
    XUIManager::OpenWindow("UI_ErrorTips", LangFacade::GetLang(key));
}

// The new earth lists the types it may cover, and the old one must be editable. A null on either
// side refuses.
bool MayReplace(const EarthCVO* earth, const EarthCVO* old) {
    return earth && old && old->isEdit && std::ranges::count(earth->buildEarthType, old->earthType) > 0;
}

bool MayStandOn(int buildingId, const EarthCVO* earth) {
    const BuildingCVO* building = GetTable<BuildingCTable>().getByID(buildingId);
    return building && earth && std::ranges::count(building->canBuildEarth, earth->earthGroupId) > 0;
}

}  // namespace

void HomeEditor::EnterTerrainEditMode(int terrainId, int quota) {
    // Comes before the new brush is set, since laying aside is also how LeaveTerrainEditMode ends
    // painting.
    LayAside();
    m_Tool = Brush{terrainId, quota};
    m_Terrain.StartPainting();
    m_BlockGrid.Show();
    m_CellGrid.Hide();
}

void HomeEditor::ChangeSelectedTerrain(int terrainId, int quota) {
    // The undo point of StartPainting stays, so one give-up covers the strokes of both brushes.
    if (IsTerrainEdit()) m_Tool = Brush{terrainId, quota};
}

void HomeEditor::LeaveTerrainEditMode() {
    if (IsTerrainEdit()) LayAside();
}

void HomeEditor::OnEditTerrainClick(int index) {
    const Brush* brush = std::get_if<Brush>(&m_Tool);
    if (!brush) return;
    const int block = m_Cells.FindBlock(index);
    // A second tap takes the first back: on a block saved as 1, a brush of 3 gives 3, then 1
    // again.
    const bool isPainted = m_Cells.GetGridTerrainId(index) == brush->terrainId;
    ChangeTerrainBlock(block, isPainted ? m_Terrain.GetSavedTerrain(block) : brush->terrainId);
}

void HomeEditor::OnEditTerrainSwipe(int index) {
    PaintLine(index, index);
}

void HomeEditor::PaintLine(int from, int to) {
    const HomeGrid *first = m_Cells.GetGridByIndex(from), *last = m_Cells.GetGridByIndex(to);
    if (!first) first = last;
    if (!last) last = first;
    if (!last) return;
    const int x = last->IndexX - first->IndexX, y = last->IndexY - first->IndexY;
    // Steps along the longer axis leave no gap, and the least of 1 avoids a division by zero. From
    // (2,2) to (6,4) there are 4 steps, with y at 2, 2, 3, 3, 4.
    const int steps = std::max({std::abs(x), std::abs(y), 1});
    for (int i = 0, painted = -1; i <= steps; ++i) {
        const Brush* brush = std::get_if<Brush>(&m_Tool);  // whoever hears of a block may lay it aside
        const int block =
            m_Cells.FindBlock(m_Cells.GetIndex(first->IndexX + x * i / steps, first->IndexY + y * i / steps));
        // Neighbouring points often lie in the same block; asking once for it also keeps a refusal
        // from showing its tip repeatedly.
        if (brush && std::exchange(painted, block) != block) ChangeTerrainBlock(block, brush->terrainId);
    }
}

void HomeEditor::ChangeTerrainBlock(int block, int terrainId) {
    const auto cells = m_Cells.GetBlockCells(block);
    if (!cells[0] || cells[0]->TerrainId == terrainId) return;
    for (const HomeGrid* cell : cells)
        if (!IsGridTerrainCanChange(m_Cells.IndexOf(*cell), terrainId)) return;
    const Brush* brush = std::get_if<Brush>(&m_Tool);
    // A negative quota sets no limit. With a quota of 2, two unsaved blocks of this terrain refuse
    // a third.
    if (brush && brush->quota >= 0 && m_Terrain.GetTerrainChangeCount(terrainId) >= brush->quota)
        return ShowTip("homeTips011");
    m_Terrain.ChangeTerrainBlock(block, terrainId);
    m_Announce(HomeBuildEventDefine::On_Edit_Terrain, {});
}

bool HomeEditor::IsGridTerrainCanChange(int index, int terrainId) const {
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    if (!cell || !MayPaint(*cell, terrainId)) return false;
    const Building* building =
        cell->IsGridOccupied() ? m_Buildings.GetBuildingEntity(cell->BuildingId) : nullptr;
    if (!building || MayStandOn(building->GetBuildingId(), m_Terrain.FindEarth(terrainId))) return true;
    // Asking has a visible effect here, while a refusal by the ground itself is silent.
    ShowTip("homeTips005");
    return false;
}

/// As far as the ground itself goes.
bool HomeEditor::MayPaint(const HomeGrid& cell, int terrainId) const {
    // The switch lifts the earth rules, but not the check for a building in
    // IsGridTerrainCanChange.
    return GmSwitch::IsOn(GmSwitch::HomeEdit) ||
           MayReplace(m_Terrain.FindEarth(terrainId), m_Terrain.FindEarth(cell.TerrainId));
}

bool HomeEditor::IsGridCanPlaceBuilding(int buildingId, int index, int offsetX, int offsetY) const {
    const HomeGrid* cell = m_Cells.GetGridByOffset(index, offsetX, offsetY);
    return cell && cell->TerrainId > 0 && cell->UnLocked && !cell->IsGridOccupied() &&
           MayStandOn(buildingId, m_Terrain.FindEarth(cell->TerrainId));
}

void HomeEditor::GiveUpOnceTerrainChange() {
    m_Terrain.GiveUpOnceTerrainChange();
    ShowLayout();  // a building may have stood on what is no ground for it now
}

void HomeEditor::GiveUpAllTerrainChange() {
    m_Terrain.GiveUpAllTerrainChange();
    ShowLayout();
}

}  // namespace halcyon
