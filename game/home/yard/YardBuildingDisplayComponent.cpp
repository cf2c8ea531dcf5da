/*
 * Shows a yard building's model, the places where its pets work and the crops beside them.
 * InitBuilding takes the row and makes the stations, a load then gives them their positions from
 * the model's children, and scripts set the plants. Position and plant may come in either order,
 * as each station remembers both and shows the crop once it has them.
 */
#include "game/home/yard/YardBuildingDisplayComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/play/fx/SceneRoot.h"

namespace halcyon {

static constexpr float kBuildSeconds = 3;

// ---- A station ----

void YardBuildingWorkstation::SetPlantPosition(Vector3 position) {
    m_PlantPosition = position;
    UpdatePlant();
}

void YardBuildingWorkstation::SetPlant(int plantId) {
    m_PlantId = plantId;
    UpdatePlant();
}

// Brings the crop in line with the plant and position. Without a position nothing happens yet;
// with no plant, or an id that the table lacks, the crop is given back. A crop of the same plant
// is only moved, so it is not taken anew at each load.
void YardBuildingWorkstation::UpdatePlant() {
    if (!m_PlantPosition) return;
    const YardPlantCVO* row = m_PlantId > 0 ? GetTable<YardPlantCTable>().getByID(m_PlantId) : nullptr;
    if (!row) return m_Crop.GiveBack();
    if (const Ref<Plant> crop = m_Crop.Get(); crop && crop->PlantId == m_PlantId)
        return crop->GetTransform()->SetPosition(*m_PlantPosition);
    // Before a model has loaded, a station has no building, and the crop hangs under the scene's
    // root for buildings.
    m_Crop.Take(row->plantRes, m_PlantId, Plant::State_Grow,
                m_Building ? m_Building : GetSceneRoot(SceneRoot::Building), *m_PlantPosition);
}

// ---- The model ----

void YardBuildingDisplayComponent::InitBuilding(const YardBuildingCVO* row) {
    m_Row = &Need(row, "a building's row");
    // Stations of an earlier row give their crops back first. The new ones know no plant or
    // position, so plants have to be set again after this call.
    ReleaseStations();
    for (int i = 0; i < row->stationNum; ++i)
        m_Workstations.push_back(Make<YardBuildingWorkstation>());
}

bool YardBuildingDisplayComponent::KnowsModel() const {
    // A negative state means there is no model to show yet. LoadInto reads the row without a check
    // of its own, so the test for it belongs here.
    return m_Row && AsYardBuilding(GetEntity()).GetBuildingState() >= 0;
}

void YardBuildingDisplayComponent::LoadInto(Actor& actor, Completion then, bool async) {
    actor.LoadYardBuilding(m_Row->key, AsYardBuilding(GetEntity()).GetBuildingState(), std::move(then),
                           async);
}

void YardBuildingDisplayComponent::OnLoadComplete() {
    const bool isFarm = EBuildingType(m_Row->buildingType) == EBuildingType::Farmland;
    for (std::size_t i = 0; i < m_Workstations.size(); ++i) {
        // The building is set before the plant position, because that call may take the crop at
        // once and needs its parent.
        m_Workstations[i]->SetBuilding(GetActorRoot());
        // Three stations look for "spot0" to "spot2". If a child is missing, the station keeps the
        // position it had.
        if (const Ref<Transform> spot = FindChild("spot" + std::to_string(i)))
            m_Workstations[i]->SetWorkingPosition(spot->GetPosition());
        if (const Ref<Transform> bed = isFarm ? FindChild("plant" + std::to_string(i)) : nullptr)
            m_Workstations[i]->SetPlantPosition(bed->GetPosition());
    }
}

Vector3 YardBuildingDisplayComponent::GetBonePosition(BoneEnum bone, bool local) {
    // Without the bone, the building's own position stands in, or a zero offset if a local one is
    // asked for.
    if (const Ref<Transform> node = FindBone(bone))
        return local ? GetGroundOffset(*node) : node->GetPosition();
    return local ? Vector3() : GetPosition();
}

void YardBuildingDisplayComponent::OnEnd() {
    Super::OnEnd();
    ReleaseStations();
}

// ---- Its stations ----

YardBuildingWorkstation* YardBuildingDisplayComponent::FindStation(int stationIndex) const {
    // Callers count from 1: with three stations, 1 to 3 lead to elements 0 to 2, while 0 and 4
    // give null.
    const bool exists = stationIndex >= 1 && stationIndex <= int(m_Workstations.size());
    return exists ? m_Workstations[stationIndex - 1].Get() : nullptr;
}

Vector3 YardBuildingDisplayComponent::GetStationPos(int stationIndex) const {
    const YardBuildingWorkstation* station = FindStation(stationIndex);
    return station ? station->GetWorkingPosition() : Vector3();
}

void YardBuildingDisplayComponent::SetWorkingStationPlant(int stationIndex, int plantId) {
    if (YardBuildingWorkstation* station = FindStation(stationIndex)) station->SetPlant(plantId);
}

void YardBuildingDisplayComponent::ReleaseStations() {
    // The member is emptied before the first release, so no released station can be found through
    // it.
    for (const auto& station : std::exchange(m_Workstations, {}))
        station->Release();
}

// ---- Being built ----

void YardBuildingDisplayComponent::ChangeToBuild(Completion then) {
    if (IsRelease()) return;
    const YardBuildingCVO& row = Need(m_Row, "a building's row");
    PlayEffectAt(row.constructionEffects, GetPosition());
    PlayEffectAt(row.constructionSkel, GetPosition());
    // One effect of the two is enough for the three seconds. A row with neither gets a show of
    // length 0, and the completion is still passed on.
    const bool hasShow =
        !TableUtil::isEmptyString(row.constructionEffects) || !TableUtil::isEmptyString(row.constructionSkel);
    StartBuildShow(hasShow ? kBuildSeconds : 0, std::move(then));
}

void YardBuildingDisplayComponent::ChangeToBuildComplete() {
    // The flag is cleared before the reload, so that the reload no longer finds the building under
    // construction.
    m_IsBuilding = false;
    Reload();
}

void YardBuildingDisplayComponent::ShowUpgradeEffect() {
    if (m_Row) PlayEffectAt(m_Row->constructionCompletedEffects, GetPosition());
}

HALCYON_DESCRIBE(YardBuildingWorkstation) {
    using Self = YardBuildingWorkstation;
    type.Constructor<>()
        .Method("SetWorkingPosition", &Self::SetWorkingPosition)
        .Method("GetWorkingPosition", &Self::GetWorkingPosition)
        .Method("SetPlantPosition", &Self::SetPlantPosition)
        .Method("SetPlant", &Self::SetPlant)
        .Method("Release", &Self::Release);
}

HALCYON_DESCRIBE(YardBuildingDisplayComponent) {
    using Self = YardBuildingDisplayComponent;
    type.Constructor<GameEntity&>()
        .Method("InitBuilding", &Self::InitBuilding)
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Method("GetStationPos", &Self::GetStationPos)
        .Method("SetWorkingStationPlant", &Self::SetWorkingStationPlant)
        .Method("SetWorkingState", &Self::SetWorkingState)
        .Method("ChangeToBuild", &Self::ChangeToBuild)
        .Method("ChangeToBuildComplete", &Self::ChangeToBuildComplete)
        .Method("ShowUpgradeEffect", &Self::ShowUpgradeEffect);
}

}  // namespace halcyon
