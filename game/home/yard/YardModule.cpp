/*
 * Fills the yard with one building per table row and passes what it is told about a building to
 * that building's components, found by key. InitYard opens a yard and Clear has to come before the
 * next one, because keys are appended to m_Buildings. In the player's own yard a timer also ticks
 * the pets. Clicks on bubbles travel the other way, out of the module as an event.
 */
#include "game/home/yard/YardModule.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "framework/log/XLogger.h"
#include "game/home/HomePetEntity.h"
#include "game/home/MakePrepared.h"
#include "game/home/yard/YardBuildingEntity.h"
#include "game/home/yard/YardBuildingStateComponent.h"
#include "game/home/yard/YardBuildingUIComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

namespace {

constexpr float kTimerSeconds = 0.1f;

// Gives null both for an unknown key and for an entity of another kind, so callers need a single
// test.
YardBuildingEntity* FindBuilding(int staticId) {
    GameEntity* entity = Entities().GetEntity(EntityId(staticId));
    return entity ? entity->As<YardBuildingEntity>() : nullptr;
}

}  // namespace

bool YardModule::IsSelfHome() const {
    return Entities().IsMaster(m_HomeOwner);
}

void YardModule::InitYard(EntityId owner) {
    m_HomeOwner = owner;
    YardBuildingCTable& rows = GetTable<YardBuildingCTable>();
    // Guard wraps one row at a time and not the whole loop, so that a failure stays with its row.
    for (int i = 0; i < rows.count(); ++i)
        XLogger::Guard([&] { CreateBuilding(*rows.getItemAt(i)); });
    // A timer left from the player's own yard has to stop even when the new yard is somebody
    // else's and gets none.
    m_Tick.Cancel();
    if (IsSelfHome())
        m_Tick = CallRepeating(kTimerSeconds, kTimerSeconds, {this, [this] { OnTimerUpdate(0); }});
}

void YardModule::CreateBuilding(const YardBuildingCVO& row) {
    // The building is configured before it is added, so the scene receives one that already has
    // its id, type and place. The key is recorded last; if making the building throws, no key is
    // left behind.
    MakePrepared<YardBuildingEntity>(EntityId(row.key), [&](YardBuildingEntity& made) {
        made.InitWithConfig(&row);
        Entities().AddEntity(made);
    });
    m_Buildings.push_back(row.key);
}

void YardModule::Clear() {
    m_Buildings.clear();
    m_Pets.Clear();
    m_Tick.Cancel();
}

void YardModule::UpdateBuilding() {
    // Walks a copy, so that a change to m_Buildings during an update cannot invalidate the loop.
    // Each building is looked up again at its turn, and one that has gone is skipped.
    for (const int key : std::vector(m_Buildings))
        if (YardBuildingEntity* building = FindBuilding(key)) building->UpdateBuilding();
}

void YardModule::ChangeBuildingInfo(int staticId, int state, int level, bool isUpdate) {
    const YardBuildingEntity* building = FindBuilding(staticId);
    if (!building) return;
    // With isUpdate false both calls only store their values, and a later UpdateBuilding draws
    // them. With true, the state goes first, so a finished site starts its animation before the
    // level is compared.
    building->Get<YardBuildingStateComponent>()->UpdateState(state, isUpdate);
    building->Get<YardBuildingStateComponent>()->UpdateLevel(level, isUpdate);
}

void YardModule::SetBuildingStationInfo(int staticId, int stationIndex, std::uint64_t produceEndTime,
                                        EntityId petUid, int petStaticId, int outputType, int produecId) {
    if (const YardBuildingEntity* building = FindBuilding(staticId))
        building->Get<YardBuildingStateComponent>()->SetStationInfo(stationIndex, produceEndTime, petUid,
                                                                    petStaticId, outputType, produecId);
}

// This is the bubble's own state from 0 to 4, kept apart from the building state in
// ChangeBuildingInfo: a 1 here does not mean a building site.
void YardModule::SetBuildingUIState(int staticId, int state) {
    if (const YardBuildingEntity* building = FindBuilding(staticId))
        building->Get<YardBuildingUIComponent>()->UpdateState(state);
}

void YardModule::OnUIClick(int buildingId, int state) {
    // Each click gets its own parameter, so a listener that keeps one does not see it change with
    // the next click.
    const Ptr<YardEventParam> click = Make<YardEventParam>();
    click->buildingId = buildingId;
    click->state = state;
    dispatchEvent(YardEventDefine::On_Building_Click, click);
}

HALCYON_DESCRIBE(YardEventParam) {
    type.Constructor<>()
        .Property("buildingId", &YardEventParam::buildingId)
        .Property("state", &YardEventParam::state);
}

HALCYON_DESCRIBE(YardModule) {
    using Self = YardModule;
    type.Property("HomeOwner", &Self::GetHomeOwner)
        .Method("IsSelfHome", &Self::IsSelfHome)
        .Method("InitYard", &Self::InitYard)
        .Method("UpdateBuilding", &Self::UpdateBuilding)
        .Method("ChangeBuildingInfo", &Self::ChangeBuildingInfo)
        .Method("SetBuildingStationInfo", &Self::SetBuildingStationInfo)
        .Method("SetBuildingUIState", &Self::SetBuildingUIState)
        .Method("AddHomePet", &Self::AddHomePet)
        .Method("AddNewPet", &Self::AddNewPet)
        .Method("RemoveHomePet", &Self::RemoveHomePet)
        .Method("Clear", &Self::Clear)
        .Method("OnTimerUpdate", &Self::OnTimerUpdate)
        .Method("GetHomePet", &Self::GetHomePet)
        .Method("GiveBackPet", &Self::GiveBackPet)
        .Method("OnUIClick", &Self::OnUIClick);
}

}  // namespace halcyon
