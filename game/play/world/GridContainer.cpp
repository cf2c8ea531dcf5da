/*
 * Sorts entities into cells and keeps the set of cells in view around one watched entity. Add and
 * UpdateGrid find the cell for a position, Place moves the entity there, and the scanner then sets
 * its view flag. When the watched entity itself changes cell, the scanner first rebuilds the view
 * and tells the entities of the cells lost and won. A cell's list and the cell noted in the
 * AOIComponent must agree, so both change together in EnterGrid and LeaveGrid.
 */
#include "game/play/world/GridContainer.h"

#include <algorithm>
#include <ranges>

#include "engine/object/ClassBuilder.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {
namespace {

void TellAll(const AOIGrid& cell, bool isInView) {
    // Walks a copy of the cell's list, so whoever hears of the change may move entities.
    for (const Ptr<GameEntity>& entity : cell.GetEntities())
        entity->Get<AOIComponent>()->SetInView(isInView);
}

}  // namespace

// ---- A cell -----------------------------------------------------------------------------------------------

void AOIGrid::EnterGrid(GameEntity& entity) {
    AOIComponent& place = *entity.Get<AOIComponent>();
    // Entering the same cell twice would list the entity twice.
    if (place.getGrid() == this || place.IsRelease()) return;
    // The old cell goes first, because LeaveGrid resets the component's cell; done after setGrid
    // it would wipe the new one.
    if (const Ptr<AOIGrid> old = place.getGrid()) old->LeaveGrid(entity);
    m_Entities.push_back(&entity);
    place.setGrid(this);
}

// To be called on the cell where the entity stands, as the component's cell is reset without a
// check.
void AOIGrid::LeaveGrid(GameEntity& entity) {
    // The handles themselves are compared: what they reach lies all over the memory.
    const std::equal_to<Ref<GameEntity>> isSame;
    std::erase_if(m_Entities, [&](const auto& standing) { return isSame(standing, &entity); });
    entity.Get<AOIComponent>()->setGrid(nullptr);
}

std::vector<Ptr<GameEntity>> AOIGrid::GetEntities() const {
    std::vector<Ptr<GameEntity>> entities;
    entities.reserve(m_Entities.size());
    // The cell does not keep its entities alive; those that are gone are left out.
    for (const Ref<GameEntity>& entity : m_Entities)
        if (entity) entities.push_back(entity.Get());
    return entities;
}

// ---- The view ---------------------------------------------------------------------------------------------

void AOIScanner::SetGridScanner(GameEntity* entity) {
    m_Scanner = entity;
}

void AOIScanner::SetGridContainer(GridContainer* container) {
    m_GridContainer = container;
}

// Rescan puts no null into m_AOIs, so an entity without a cell counts as out of view.
bool AOIScanner::IsInAOI(AOIGrid* cell) const {
    return std::ranges::find(m_AOIs, cell, &Ptr<AOIGrid>::Get) != m_AOIs.end();
}

void AOIScanner::OnChangeGrid(GameEntity& entity) {
    AOIComponent& place = *entity.Get<AOIComponent>();
    if (&entity == m_Scanner.Get()) Rescan(place.getGrid());
    // The cell is read again, since the rescan may have led a listener to move the entity.
    place.SetInView(IsInAOI(place.getGrid()));
}

void AOIScanner::Rescan(const AOIGrid* middle) {
    if (!m_GridContainer) return;
    std::vector<Ptr<AOIGrid>> lost = m_AOIs;
    GridContainer::Window won = m_GridContainer.Get()->GetAroundGrid(middle);
    // What follows needs only the differences: for a view going from A, B, C to B, C, D, lost is A
    // and won is D. B and C stay in m_AOIs and their entities hear nothing.
    GridContainer::KeepChanges(lost, won);
    for (const Ptr<AOIGrid>& cell : lost)
        std::erase(m_AOIs, cell);
    std::ranges::copy_if(won, std::back_inserter(m_AOIs), [](const auto& cell) { return bool(cell); });

    // Whoever hears of it may move the view on, so each cell hears how it stands by then.
    const auto tell = [this](const Ptr<AOIGrid>& cell) {
        if (cell) TellAll(*cell, IsInAOI(cell.Get()));
    };
    // Told only once m_AOIs is complete, so a listener that asks IsInAOI gets the new view. Cells
    // lost come before cells won.
    std::ranges::for_each(lost | std::views::reverse, tell);
    std::ranges::for_each(won, tell);
}

// ---- All cells --------------------------------------------------------------------------------------------

void GridContainer::Add(GameEntity& entity) {
    Place(entity, *GetGridByPos(entity.Get<AOIComponent>()->GetAoiPosition()));
}

void GridContainer::LookFrom(GameEntity& entity) {
    if (!m_Scanner) {
        m_Scanner = Make<AOIScanner>();
        m_Scanner->SetGridContainer(this);
    }
    // Container and watched entity must be set before OnChangeGrid, which rescans only for that
    // entity and needs the container to do so.
    m_Scanner->SetGridScanner(&entity);
    m_Scanner->OnChangeGrid(entity);
}

void GridContainer::UpdateGrid(GameEntity& entity) {
    const AOIComponent& place = *entity.Get<AOIComponent>();
    AOIGrid* cell = GetGridByPos(place.GetAoiPosition());
    // A step within the same cell ends here, without touching lists or view.
    if (cell != place.getGrid()) Place(entity, *cell);
}

void GridContainer::Place(GameEntity& entity, AOIGrid& cell) {
    // Enters first, because the scanner reads the new cell from the component.
    cell.EnterGrid(entity);
    if (const Ptr<AOIScanner> scanner = m_Scanner) scanner->OnChangeGrid(entity);
}

void GridContainer::Remove(GameEntity& entity) {
    if (const Ptr<AOIGrid> cell = entity.Get<AOIComponent>()->getGrid()) cell->LeaveGrid(entity);
}

void GridContainer::Clear() {
    CellGrid::Clear();
    // The view holds handles of its own to the cells, so emptying the grid alone would leave the
    // old ones in it.
    if (m_Scanner) m_Scanner->Clear();
}

std::vector<Ptr<AOIGrid>> GridContainer::GetAOIGrids() const {
    // Empty as long as there is no scanner, so a walk over the view then meets nobody.
    return m_Scanner ? m_Scanner->GetAOIs() : std::vector<Ptr<AOIGrid>>();
}

HALCYON_DESCRIBE(AOIGrid) {
    type.Constructor<int, int>()
        .Method("EnterGrid", &AOIGrid::EnterGrid)
        .Method("LeaveGrid", &AOIGrid::LeaveGrid)
        .Method("GetCount", &AOIGrid::GetCount)
        .Property("Entities", &AOIGrid::GetEntities);
}

HALCYON_DESCRIBE(AOIScanner) {
    type.Constructor<>()
        .Method("SetGridScanner", &AOIScanner::SetGridScanner)
        .Method("SetGridContainer", &AOIScanner::SetGridContainer)
        .Method("OnChangeGrid", &AOIScanner::OnChangeGrid)
        .Method("IsInAOI", &AOIScanner::IsInAOI)
        .Method("GetAOIs", &AOIScanner::GetAOIs)
        .Method("Clear", &AOIScanner::Clear)
        .Method("Release", &AOIScanner::Clear);
}

HALCYON_DESCRIBE(GridContainer) {
    DescribeGrid(type)
        .Method("Add", &GridContainer::Add)
        .Method("UpdateGrid", &GridContainer::UpdateGrid)
        .Method("Remove", &GridContainer::Remove)
        .Method("SetScanner", &GridContainer::SetScanner)
        .Method("GetAOIGrids", &GridContainer::GetAOIGrids);
}

}  // namespace halcyon
