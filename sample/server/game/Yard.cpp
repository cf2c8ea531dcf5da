/*
 * Keeps a yard for each role, made when first needed and held by the role. ShowYard sends all of
 * it, while building and collecting go through ChangeBuilding, which alters the stored yard and
 * sends the one building concerned. Requests that fit nothing are still answered with OK.
 */
#include "sample/server/game/Yard.h"

#include "sample/server/game/Gate.h"

namespace halcyon::practice {

namespace {

using namespace api::client;
using namespace api::home;

// The upper half of a uid tells the kind, the lower half the single one: the farm is 2 * 2^32 +
// 9001 = 8589943593.
constexpr std::int64_t kFirstBuildingUid = std::int64_t(2) << 32, kFirstPetUid = std::int64_t(3) << 32;
constexpr int kYardGroup = 6;
constexpr int kFarm = 9001, kBarn = 9002;  // keys of "yardBuilding"
constexpr int kBuilt = 0, kBuildingSite = 1;
constexpr int kIdle = 0, kCrop = 1;
constexpr int kPumpkinPlant = 2, kHarvest = 3;  // a key of "yardPlant", and what one yields

YardSceneInfoNotify MakeYard() {
    YardSceneInfoNotify yard;
    yard.set_homelevel(1);
    for (const int petId : {1, 2, 3, 1, 2}) {
        auto& pet = *yard.add_pet();
        // The new pet is already counted, so the first gets the base plus 1.
        pet.set_uid(kFirstPetUid + yard.pet_size());
        pet.set_petid(petId);
    }
    for (const int key : {kFarm, kBarn}) {
        YardBuildingInfo& building = *yard.add_buildings();
        building.set_yardbuildingid(kFirstBuildingUid + key);
        building.set_yardbuildingstaticid(key);
        building.set_yardbuildinglevel(1);
        building.set_state(key == kFarm ? kBuilt : kBuildingSite);
    }
    // Relies on the farm being first in the loop above.
    YardBuildingInfo& farm = *yard.mutable_buildings(0);
    for (const int crop : {1, 2, 1}) {
        YardStationInfo& station = *farm.add_stations();
        // Stations count from 1 and pets from 0, so station 1 is worked by pet 0 of the list.
        station.set_stationindex(farm.stations_size());
        *station.mutable_workingpet() = yard.pet(farm.stations_size() - 1);
        station.set_outputtype(kCrop);
        station.set_producetargetid(crop);
    }
    return yard;
}

YardSceneInfoNotify& GetYard(Session& session) {
    auto& yard = session.role->yard;
    // Later calls return the same yard, so changes made through the reference last.
    if (!yard) yard = std::make_shared<YardSceneInfoNotify>(MakeYard());
    return *yard;
}

/// Tells the client of the change. A building that there is not is passed over.
template <class Change>
void ChangeBuilding(Session& session, std::int64_t uid, const Change& change) {
    for (YardBuildingInfo& building : *GetYard(session).mutable_buildings()) {
        if (building.yardbuildingid() != uid) continue;
        // Before the copy below, so the update carries the new state. It is sent even if the
        // change found nothing to alter.
        change(building);
        YardSceneInfoUpdateNotify update;
        update.set_homelevel(GetYard(session).homelevel());
        *update.add_buildings() = building;
        session.Send(YARD_SCENE_INFO_UPDATE_NOTIFY, update);
    }
}

}  // namespace

void ShowYard(Session& session) {
    if (session.role->sceneGroup != kYardGroup) return;
    // A copy: the owner and the role's own pets are added for this message alone. In the stored
    // yard they would pile up with each showing.
    YardSceneInfoNotify yard = GetYard(session);
    yard.set_ownerid(std::int64_t(session.role->uid));
    for (const int petId : session.role->pets) {
        auto& pet = *yard.add_pet();
        // Numbering goes on after the five pets of the yard, so the role's first is the base plus
        // 6.
        pet.set_uid(kFirstPetUid + yard.pet_size());
        pet.set_petid(petId);
    }
    session.Send(YARD_SCENE_INFO_NOTIFY, yard);
}

ErrorId BuildInYard(Session& session, const YardUpgradeBuildingRequest& request) {
    // Each building named gets its own update; one that is already built is simply sent again.
    for (const YardBuildingUpgrade& upgrade : request.upgrade())
        ChangeBuilding(session, upgrade.yardbuildinguid(),
                       [](YardBuildingInfo& building) { building.set_state(kBuilt); });
    return OK;
}

ErrorId CollectInYard(Session& session, const YardGetProducedRequest& request) {
    ChangeBuilding(session, request.yardbuildinguid(), [&](YardBuildingInfo& building) {
        for (YardStationInfo& station : *building.mutable_stations())
            if (station.stationindex() == request.stationindex() && station.outputtype() == kCrop) {
                // The station is emptied as its crop is handed over, so collecting again yields
                // nothing. In a new yard station 2 gives three pumpkins, stations 1 and 3 three
                // wheat each.
                station.set_outputtype(kIdle);
                GiveItem(session, station.producetargetid() == kPumpkinPlant ? kPumpkin : kWheat, kHarvest);
            }
    });
    return OK;
}

}  // namespace halcyon::practice
