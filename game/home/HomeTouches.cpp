/*
 * Turns touches into strokes of paint, moves of the selected building, camera pans and selections.
 * One finger is followed in m_Finger from OnTouchStart through OnSwipeTerrain to OnTouchEnd, with
 * its last cell, its grip on the building and the point up to which it has painted. Taps arrive
 * separately in OnClickTerrain, which hands them to the editor in edit mode and otherwise to the
 * building on that cell.
 */
#include <utility>

#include "engine/events/Gestures.h"
#include "engine/render/Camera.h"
#include "framework/events/EventIds.h"
#include "game/home/BuildingEditComponent.h"
#include "game/home/BuildingStateComponent.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/HomeBuildingEntity.h"
#include "game/stage/camera/CameraManager.h"

// What a finger does in the home.
namespace halcyon {
namespace {

// Negative, so the camera moves against the finger: 50 pixels give -0.5.
constexpr float kPanPerPixel = -0.01f;

}  // namespace

int HomeBuildModule::FindTouchedCell(const Gesture& gesture) const {
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    return camera && !gesture.isOverUi ? m_Cells.WorldPosToGridIndex(gesture.GetWorldPoint(*camera, 0)) : -1;
}

auto HomeBuildModule::FindGrip(const HomeBuildingEntity& building, int index) const -> Grip {
    const BuildingEditComponent& place = *building.Get<BuildingEditComponent>();
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    const HomeGrid* origin = m_Cells.GetGridByIndex(place.GetPositionIndex());
    if (!cell || !origin) return {};
    const int x = cell->IndexX - origin->IndexX, y = cell->IndexY - origin->IndexY;
    // The bounds are inclusive, hence the -1: a building 2 cells wide can be gripped at x 0 or 1.
    if (!CellRect{0, 0, place.GetGridWidth() - 1, place.GetGridHeight() - 1}.Contains(x, y)) return {};
    return std::pair(x, y);
}

void HomeBuildModule::OnTouchStart(Gesture touch) {
    if (m_Finger && touch.touchCount > 1) {
        if (IsTerrainEdit()) m_Finger.reset();  // this is no stroke but a pinch
        return;                                 // what the first finger drags stays with it
    }
    const int index = FindTouchedCell(touch);
    const HomeBuildingEntity* building = m_Editor.GetSelectedBuilding();
    m_Finger = {touch.finger, index, building ? FindGrip(*building, index) : Grip()};
}

void HomeBuildModule::OnSwipeTerrain(Gesture step) {
    if (!m_Finger || m_Finger->id != step.finger || !IsEditMode()) return;

    const int index = FindTouchedCell(step), last = std::exchange(m_Finger->index, index);
    // A stroke over cells 4, 5 and 6 paints nothing on reaching 5, the line from 4 to 5 on
    // reaching 6, and the rest when the finger lifts.
    if (IsTerrainEdit()) {
        // One step late: a second finger may follow, and then this was no stroke.
        if (const auto from = std::exchange(m_Finger->painted, last)) m_Editor.PaintLine(*from, last);
    } else if (index < 0) {
        return;
    } else if (const Grip grip = m_Finger->grip) {
        // Keeps the gripped cell under the finger: with a grip of (1,0) and the finger on (5,5),
        // the origin goes to (4,5).
        const HomeGrid* origin = m_Cells.GetGridByOffset(index, -grip->first, -grip->second);
        if (index != last && origin) m_Editor.MoveBuilding(m_Cells.IndexOf(*origin));
    } else {
        m_Editor.MoveCameraRelative(step.delta.x * kPanPerPixel, step.delta.y * kPanPerPixel);
    }
}

void HomeBuildModule::OnTouchEnd(Gesture touch) {
    if (!m_Finger || m_Finger->id != touch.finger) return;
    const Finger finger = *std::exchange(m_Finger, std::nullopt);
    // Paints the step that was held back. A touch without a swipe has no painted point and leaves
    // nothing to do here.
    if (finger.painted) m_Editor.PaintLine(*finger.painted, finger.index);
}

void HomeBuildModule::OnClickTerrain(Vector3 point) {
    const int index = m_Cells.WorldPosToGridIndex(point);
    const HomeGrid* cell = m_Cells.GetGridByIndex(index);
    if (!cell) return;
    if (IsEditMode())
        return IsTerrainEdit() ? m_Editor.OnEditTerrainClick(index) : m_Editor.OnEditGridClick(index);
    if (HomeBuildingEntity* building = m_Buildings.GetBuildingEntity(cell->BuildingId))
        OnSelectBuilding(*building);
}

void HomeBuildModule::OnSelectBuilding(HomeBuildingEntity& building) {
    BuildingStateComponent& state = *building.Get<BuildingStateComponent>();
    if (state.IsBuilding()) return;
    // Harvesting goes before selecting, so a building with something to collect sends a request
    // and no event.
    if (state.CanHarvest())
        RequestGetProduce(building.GetId());
    else
        dispatchEvent(HomeBuildEventDefine::On_Select_Building, &building);
}

}  // namespace halcyon
