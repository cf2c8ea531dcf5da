#include <algorithm>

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

bool MayReplace(int terrainId, int oldTerrainId) {
    const EarthCVO* earth = GetTable<EarthCTable>().getByID(terrainId);
    const EarthCVO* old = oldTerrainId > 0 ? GetTable<EarthCTable>().getByID(oldTerrainId) : nullptr;
    return earth && old && old->isEdit && std::ranges::count(earth->buildEarthType, old->earthType) > 0;
}

bool MayStandOn(int buildingId, int terrainId) {
    const BuildingCVO* building = GetTable<BuildingCTable>().getByID(buildingId);
    const EarthCVO* earth = GetTable<EarthCTable>().getByID(terrainId);
    return building && earth && std::ranges::count(building->canBuildEarth, earth->earthGroupId) > 0;
}

}  // namespace

void HomeEditor::EnterTerrainEditMode(int terrainId, int quota) {
    m_Modes.terrain = true;
    m_Modes.building = false;
    ChangeSelectedTerrain(terrainId, quota);
    m_Terrain.StartPainting();
    m_BlockGrid.Show();
    m_CellGrid.Hide();
}

void HomeEditor::ChangeSelectedTerrain(int terrainId, int quota) {
    m_SelectedTerrain = terrainId;
    m_Quota = quota;
}

void HomeEditor::LeaveTerrainEditMode() {
    ChangeSelectedTerrain(0, -1);
    m_Modes.terrain = false;
    m_BlockGrid.Hide();
    if (m_Modes.edit) m_CellGrid.Show();
}

void HomeEditor::OnEditTerrainClick(int index) {
    const int block = m_Cells.FindBlock(index);
    const BuildTerrainCommand* painted = m_Terrain.GetUnsaved().Find(block);
    ChangeTerrainBlock(
        block, painted && painted->newTerrain == m_SelectedTerrain ? painted->oldTerrain : m_SelectedTerrain);
}

void HomeEditor::OnEditTerrainSwipe(int index) {
    ChangeTerrainBlock(m_Cells.FindBlock(index), m_SelectedTerrain);
}

void HomeEditor::ChangeTerrainBlock(int block, int terrainId) {
    const auto cells = m_Cells.GetBlockCells(block);
    if (!cells[0] || cells[0]->TerrainId == terrainId) return;
    for (const HomeGrid* cell : cells)
        if (!IsGridTerrainCanChange(m_Cells.IndexOf(*cell), terrainId)) return;
    if (m_Quota >= 0 && m_Terrain.GetTerrainChangeCount(terrainId) >= m_Quota) return ShowTip("homeTips011");
    m_Terrain.ChangeTerrainBlock(block, terrainId);
    m_Announce(HomeBuildEventDefine::On_Edit_Terrain, {});
}

bool HomeEditor::IsGridTerrainCanChange(int index, int terrainId) const {
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    if (!cell || !(GmSwitch::IsOn(GmSwitch::HomeEdit) || MayReplace(terrainId, cell->TerrainId)))
        return false;
    const Building* building =
        cell->IsGridOccupied() ? m_Buildings.GetBuildingEntity(cell->BuildingId) : nullptr;
    if (!building || MayStandOn(building->GetBuildingId(), terrainId)) return true;
    ShowTip("homeTips005");
    return false;
}

bool HomeEditor::IsGridCanPlaceBuilding(int buildingId, int index, int offsetX, int offsetY) const {
    const HomeGrid* cell = m_Cells.GetGridByOffset(index, offsetX, offsetY);
    return cell && cell->TerrainId > 0 && cell->UnLocked && !cell->IsGridOccupied() &&
           MayStandOn(buildingId, cell->TerrainId);
}

}  // namespace halcyon
