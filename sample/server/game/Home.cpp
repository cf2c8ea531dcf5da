/*
 * Keeps each role's home as the very message that its client receives, so that showing it means
 * sending it. GetHome founds the home on first use; handlers then change it in place and pass an
 * Update with the changed parts to Announce, which sends it only while the role is in the home's
 * scene. ShowHome sends the whole, which makes up for changes made elsewhere. Building ids follow
 * from positions in the list, so buildings may be added or stored away but not removed. All of it
 * needs session.role to be set.
 */
#include "sample/server/game/Home.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "sample/server/game/Gate.h"
#include "sample/server/game/Tables.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;
using api::home::HomeBuildingInfo;
using Home = api::home::HomeSceneInfoNotify;
using Update = api::home::HomeSceneInfoUpdateNotify;

constexpr int kHomeGroup = 4, kPlan = 1, kWidth = 64, kHeight = 48;
constexpr int kGrass = 1, kPath = 2, kWater = 3;
constexpr int kThreshold = 4;  // a path that stays: the gate stands there
constexpr int kSite = 2;       // a building's state
constexpr int kHarvest = 3;
// Building ids start just above 2^32, so they do not fit into 32 bits. Pets start at twice this
// value, well away from them.
constexpr std::int64_t kFirstId = (std::int64_t(1) << 32) + 1, kProducingMs = 3000;

// Painted in this order, later over earlier, so the grass must come first. Cell (12, 18) turns
// from grass to path and ends as threshold.
constexpr struct {
    int terrain, x, y, width, height;
} kPatches[] = {
    {kGrass, 0, 0, kWidth, kHeight}, {kPath, 12, 18, 24, 2}, {kPath, 26, 20, 2, 4},
    {kThreshold, 10, 16, 4, 6},      {kWater, 34, 22, 6, 4}, {kWater, 36, 26, 4, 2},
};
constexpr struct {
    int level, x, y, variant, state;
} kFirstBuildings[] = {{101, 20, 14, 11, 0}, {601, 25, 24, 61, 0}, {601, 17, 23, 61, kSite}};

HomeBuildingInfo& AddBuilding(Home& home, int level) {
    HomeBuildingInfo& building = *home.add_buildings();
    // The size already counts the new building, hence the 1: the third one gets kFirstId + 2.
    building.set_id(kFirstId + home.buildings_size() - 1);  // none is ever removed
    building.set_staticid(level);
    return building;
}

// Undoes the sum in AddBuilding, so it needs no search: kFirstId + 2 is index 2. An id outside the
// list, such as one a client made up, gives null.
HomeBuildingInfo* FindBuilding(Home& home, std::int64_t id) {
    return id >= kFirstId && id < kFirstId + home.buildings_size()
               ? home.mutable_buildings(int(id - kFirstId))
               : nullptr;
}

/// False for one that was in storage.
bool TakeOffGround(Home& home, std::int64_t id) {
    auto& plan = *home.mutable_planbuilding();
    // A building has at most one place, since EditHome takes it off the ground before it places it
    // again; the first match is enough.
    const auto found =
        std::find_if(plan.begin(), plan.end(), [&](const auto& place) { return place.uid() == id; });
    if (found == plan.end()) return false;
    plan.erase(found);
    return true;
}

void Place(Home& home, std::int64_t id, int x, int y, int variant, int skin) {
    api::data::HomeBuildingPlanData& place = *home.add_planbuilding();
    place.set_uid(id);
    place.set_gridx(x);
    place.set_gridy(y);
    place.set_variantid(variant);
    place.set_skinid(skin);
}

// Cells lie row by row: (3, 2) is index 3 + 2 * 64 = 131. Cells outside the grid are skipped,
// which matters because EditHome passes on a client's coordinates.
void Paint(Home& home, int x, int y, int terrain) {
    if (0 <= x && x < kWidth && 0 <= y && y < kHeight) home.set_grounds(x + y * kWidth, terrain);
}

void Found(Home& home) {
    home.set_homelevel(2);
    home.set_xgridscount(kWidth);
    home.set_ygridscount(kHeight);
    home.add_developedrangeid(1);
    // Must come before the painting, which only sets cells that exist.
    home.mutable_grounds()->Resize(kWidth * kHeight, 0);
    // One counter walks each patch row by row: in the path of width 24, i = 25 is column 1 of row
    // 1, the cell (13, 19).
    for (const auto& patch : kPatches)
        for (int i = 0; i < patch.width * patch.height; ++i)
            Paint(home, patch.x + i % patch.width, patch.y + i / patch.width, patch.terrain);
    for (const auto& first : kFirstBuildings) {
        HomeBuildingInfo& building = AddBuilding(home, first.level);
        building.set_state(first.state);
        Place(home, building.id(), first.x, first.y, first.variant, 0);
    }
    for (const int kind : {1, 2, 3}) {
        api::home::PetInfo& pet = *home.add_pet();
        pet.set_uid(2 * kFirstId + kind);
        pet.set_petid(kind);
    }
    // The first pet works in the second building, so both lists must be filled by now.
    home.mutable_buildings(1)->set_workingpetuid(home.pet(0).uid());
    home.mutable_buildings(1)->set_workingpetstaticid(home.pet(0).petid());
}

Home& GetHome(Session& session) {
    auto& home = session.role->home;
    // The role owns the home, so it outlasts the connection that first needed it.
    if (!home) Found(*(home = std::make_shared<Home>()));
    return *home;
}

bool IsAtHome(const Session& session) {
    return session.visit.hasEntered && session.role->sceneGroup == kHomeGroup;
}

// Away from home the change is kept but not sent, and that still counts as a success.
ErrorId Announce(Session& session, const Update& update) {
    if (IsAtHome(session)) session.Send(HOME_SCENE_INFO_UPDATE_NOTIFY, update);
    return OK;
}

template <class Change>
ErrorId ChangeBuilding(Session& session, std::int64_t id, const Change& change) {
    // The change runs before the building is copied, so the update carries its new state. With an
    // unknown id the change does not run at all.
    HomeBuildingInfo* building = FindBuilding(GetHome(session), id);
    if (!building) return HOME_BUILDING_NOT_FOUND;
    change(*building);
    Update update;
    *update.add_buildings() = *building;
    return Announce(session, update);
}

}  // namespace

void ShowHome(Session& session) {
    if (!IsAtHome(session)) return;
    Home& home = GetHome(session);
    home.set_ownerid(std::int64_t(session.role->uid));
    session.Send(HOME_SCENE_INFO_NOTIFY, home);
}

// Serves any scene that has a row in "transport", not just the home; the role arrives at that
// row's coordinate.
ErrorId GoToPlace(Session& session, const api::Int32Wrapper& sceneGroup) {
    const Row* arrival = FindRow("transport", sceneGroup.val(), "sceneId");
    if (!arrival) return HOME_NOT_EXISTS;
    SendToScene(session, sceneGroup.val(), arrival->Point("coordinate"));
    return OK;
}

ErrorId EditHome(Session& session, const api::home::HomeSceneEditRequest& request) {
    if (request.plansequence() != kPlan) return HOME_PLAN_NOT_FOUND;
    Home& home = GetHome(session);
    Update update;
    for (const api::home::HomeGroundEdit& ground : request.grounds())
        Paint(home, ground.x(), ground.y(), ground.groundstaticid());
    // Even a single edited cell sends the whole ground.
    if (request.grounds_size() > 0) *update.mutable_grounds() = home.grounds();

    for (const api::home::HomeBuildingEdit& edit : request.building()) {
        // Id 0 asks for a new building of the given static id. An unknown id is skipped, and the
        // other edits still apply.
        const HomeBuildingInfo* building =
            edit.id() ? FindBuilding(home, edit.id()) : &AddBuilding(home, edit.staticid());
        if (!building) continue;
        // Needed for both outcomes: a stored building must leave the plan, and a moved one would
        // otherwise stand there twice.
        const bool wasPlaced = TakeOffGround(home, building->id());
        if (edit.archived()) {
            update.add_archivedbuilding(building->id());
            continue;
        }
        Place(home, building->id(), edit.x(), edit.y(), edit.variantid(), edit.skinid());
        // Only a building that is new or comes out of storage is sent itself; for one that was
        // merely moved, the plan below tells enough.
        if (!wasPlaced) *update.add_buildings() = *building;
    }
    *update.mutable_planbuilding() = home.planbuilding();
    // Completes the request ahead of the update; in the other handlers here the update is sent
    // before they return their result.
    session.Complete(OK);
    return Announce(session, update);
}

ErrorId StartProducing(Session& session, const api::home::HomeBuildingProduceRequest& request) {
    return ChangeBuilding(session, request.homebuildinguid(), [&](HomeBuildingInfo& building) {
        // A building holds one batch at most, so starting again replaces the one under way.
        building.clear_produces();
        HomeBuildingInfo::Producing& batch = *building.add_produces();
        batch.set_producestaticid(request.produceid());
        batch.set_count(1);
        batch.set_finishtime(Clock::UtcMilliseconds() + kProducingMs);
    });
}

ErrorId TakeProduct(Session& session, const api::home::HomeBuildingGetProductRequest& request) {
    return ChangeBuilding(session, request.homebuildinguid(), [&](HomeBuildingInfo& building) {
        building.clear_produces();
        // Runs within the change, so the stack and the tip go out before the building's update,
        // and an unknown building yields nothing.
        GiveItem(session, kWheat, kHarvest);
    });
}

ErrorId FinishHomeBuilding(Session& session, const api::Int64Wrapper& id) {
    // State 0 is that of the buildings that stand finished from the start.
    return ChangeBuilding(session, id.val(), [](HomeBuildingInfo& building) { building.set_state(0); });
}

ErrorId UpgradeHomeBuilding(Session& session, const api::Int64Wrapper& id) {
    return ChangeBuilding(session, id.val(), [](HomeBuildingInfo& building) {
        const int level = building.staticid();  // the sample's levels are numbered in a row
        // Both rows must exist, so 101 becomes 102 only if the table has the two. At the last
        // level the building stays as it is, and is announced all the same.
        if (FindRow("buildingLevel", level) && FindRow("buildingLevel", level + 1))
            building.set_staticid(level + 1);
    });
}

ErrorId DevelopRange(Session& session, const api::Int32Wrapper& rangeId) {
    Home& home = GetHome(session);
    const auto& developed = home.developedrangeid();
    // A range asked for twice is stored once but announced each time.
    if (std::count(developed.begin(), developed.end(), rangeId.val()) == 0)
        home.add_developedrangeid(rangeId.val());
    Update update;
    update.set_newdevelopedrangeid(rangeId.val());
    return Announce(session, update);
}

}  // namespace halcyon::practice
