/*
 * Sorts scenery into grid cells by position and switches whole cells on or off as the looked-at
 * point moves. A scanner keeps the window of cells around that point; when the middle cell
 * changes, the cells won are shown and those lost are hidden. The outer scanner passes each look
 * to a fine and a coarse grid, which work independently.
 */
#include "game/play/world/SceneAOIScanner.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// The position is read once, and the cell follows from it; moving the object later does not refile
// it.
RendererAOIEntity::RendererAOIEntity(Ref<SceneObject> object, std::uint64_t id)
    : m_Object(object), m_Position(object->GetTransform()->GetPosition()), m_Id(id) {}

void RendererAOIEntity::SetVisible(bool isVisible) {
    if (m_Object) m_Object->SetActive(isVisible);
}

void SceneAOIGrid::EnterGrid(RendererAOIEntity& object) {
    // The list is sorted by address, so a binary search finds the place and a second entry of the
    // same object is dropped. The newcomer does not take on the visibility of the cell.
    const auto place = std::ranges::lower_bound(m_Entities, &object, {}, &Ptr<RendererAOIEntity>::Get);
    if (place == m_Entities.end() || place->Get() != &object) m_Entities.insert(place, &object);
}

void SceneAOIGrid::SetVisible(bool isVisible) {
    if (std::exchange(m_IsVisible, isVisible) == isVisible) return;
    for (std::size_t i = 0; i < m_Entities.size(); ++i)  // their hooks may add more
        m_Entities[i]->SetVisible(isVisible);
}

void SingleSceneAOIScanner::SetLookPosition(Vector3 position) {
    const SceneAOIGrid* middle = m_Grid->GetGridByPos(position);
    // Moves within the middle cell end here.
    if (m_Window[m_Window.size() / 2].Get() == middle) return;

    SceneGridContainer::Window won = m_Grid->GetAroundGrid(middle);
    // The hooks of the objects may do anything to this scanner, so the walk has cells of its own.
    const auto move = [&](auto lost) {
        // A cell in both windows has to drop out of the lost ones here, or the second loop would
        // hide what is still in view.
        SceneGridContainer::KeepChanges(lost, won);
        for (const Ptr<SceneAOIGrid>& cell : won)
            if (cell) cell->SetVisible(true);
        for (const Ptr<SceneAOIGrid>& cell : lost)
            if (cell) cell->SetVisible(false);
    };
    // The new window is stored before any hook runs, so a nested look starts from it.
    const SceneGridContainer::Window last = std::exchange(m_Window, won);
    if (last.front()) return move(last);
    // Until the first look all of them show.
    const auto all = std::views::values(m_Grid->getAllGrids());
    // The cells are copied first, since a hook may add to the grid during the walk.
    move(std::vector(all.begin(), all.end()));
}

void SingleSceneAOIScanner::Clear() {
    m_Grid->Clear();
    // With an empty window the next look counts as the first again.
    m_Window = {};
}

int SingleSceneAOIScanner::GetEntityCount() const {
    int count = 0;
    for (const auto& [key, cell] : m_Grid->getAllGrids())
        count += cell->GetCount();
    return count;
}
// Gives 0 before the first look, although everything is still showing.
int SingleSceneAOIScanner::GetVisionCount() const {
    int count = 0;
    for (const Ptr<SceneAOIGrid>& cell : m_Window)
        count += cell ? cell->GetCount() : 0;
    return count;
}

bool SceneAOIScanner::AddActor(RendererAOIEntity& object, int level) {
    Level(level).AddActor(object);
    return true;
}
void SceneAOIScanner::SetLookPosition(Vector3 position) {
    for (const auto& level : m_Levels)
        level->SetLookPosition(position);
}
void SceneAOIScanner::Clear() {
    for (const auto& level : m_Levels)
        level->Clear();
}

HALCYON_DESCRIBE(RendererAOIEntity) {
    type.Constructor<Ref<SceneObject>, std::uint64_t>()
        .Method("GetId", &RendererAOIEntity::GetId)
        .Method("GetPosition", &RendererAOIEntity::GetPosition)
        .Method("GetLayer", &RendererAOIEntity::GetLayer)
        .Method("SetVisible", &RendererAOIEntity::SetVisible)
        .Method("IsShowing", &RendererAOIEntity::Yes)
        .Method("IsActiveActor", &RendererAOIEntity::Yes)
        .Method("AlwaysInAOI", &RendererAOIEntity::No)
        .Method("IgnoreAOI", &RendererAOIEntity::No)
        .Method("IsAutoPathing", &RendererAOIEntity::No)
        .Method("GetMoveDirection", &RendererAOIEntity::GetMoveDirection);
}

HALCYON_DESCRIBE(SceneAOIGrid) {
    type.Constructor<int, int>()
        .Method("EnterGrid", &SceneAOIGrid::EnterGrid)
        .Method("GetCount", &SceneAOIGrid::GetCount)
        .Method("SetVisible", &SceneAOIGrid::SetVisible)
        .Property("IsVisible", &SceneAOIGrid::IsVisible)
        .Property("Entities", &SceneAOIGrid::GetEntities);
}

HALCYON_DESCRIBE(SceneGridContainer) {
    DescribeGrid(type).Method("Add", &SceneGridContainer::Add);
}

// Serves both scanners because their method names agree. The two counts take a level only in
// SceneAOIScanner.
template <class Scanner>
static void DescribeScanner(ClassBuilder<Scanner>& type) {
    type.Method("AddActor", &Scanner::AddActor)
        .Method("SetLookPosition", &Scanner::SetLookPosition)
        .Method("Clear", &Scanner::Clear)
        .Method("GetEntityCount", &Scanner::GetEntityCount)
        .Method("GetVisionCount", &Scanner::GetVisionCount);
}
HALCYON_DESCRIBE(SingleSceneAOIScanner) {
    DescribeScanner(type.Constructor<float>());
}
HALCYON_DESCRIBE(SceneAOIScanner) {
    DescribeScanner(type.Constructor<>());
}

}  // namespace halcyon
