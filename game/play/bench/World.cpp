/*
 * Measures three things that a crowd of 500 costs: reading a frame of move messages, a scanner's
 * step from cell to cell, and sorting the draw order after one entity has moved. All three start
 * with a Registry and AddCrowd, which places the entities on a fixed grid by PlaceOf. WriteMoves
 * uses the same places and ids, so that its messages speak of entities that exist and of where
 * they stand.
 */
#include "api/client/client_message.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "engine/core/bench/Measure.h"
#include "game/play/bench/Registry.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/AOIComponent.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/SortedEntityList.h"
#include "online/NetworkManager.h"

namespace halcyon {
namespace {

constexpr int kCrowd = 500, kPerRow = 25;
constexpr EntityId kFirstId = 2;

// Column and row come from remainder and whole division: index 30 is column 5 of row 1 and stands
// at x -10, z -18. The last, 499, stands at x 28, z 18.
Vector3 PlaceOf(int index) {
    return {float(index % kPerRow) * 2 - 20, 0, float(index / kPerRow) * 2 - 20};
}

/// Seven cells wide and five deep. They have no displays, which need content.
void AddCrowd() {
    for (int i = 0; i < kCrowd; ++i) {
        const Ptr<GameEntity> entity = MakeEntity<GameEntity>(kFirstId + EntityId(i));
        entity->Get<MoveComponent>()->InitMoveData(PlaceOf(i), {0, 0, 1}, 4);
        Entities().AddEntity(*entity);
    }
}

std::string WriteMoves() {
    api::client::ClientOutboundMessages frame;
    for (int i = 0; i < kCrowd; ++i) {
        api::scene::AOIMoveNotify move;
        move.set_id(kFirstId + EntityId(i));
        move.mutable_current_pos()->set_x(PlaceOf(i).x);
        // The message has a flat position, so its y carries the world's z.
        move.mutable_current_pos()->set_y(PlaceOf(i).z);
        move.mutable_target_pos()->set_x(100);
        move.mutable_dir()->set_x(1);
        move.set_is_moving(true);
        move.set_speed(4);
        api::client::ClientOutboundMessage& message = *frame.add_messages();
        message.set_message_id(api::client::TO_CLIENT_AOI_MOVE_NOTIFY);
        // Each move is written to bytes by itself and wrapped with its message id; the frame then
        // holds 500 such wrappers.
        message.set_content(Protocol::Write(move));
    }
    return Protocol::Write(frame);
}

void WorldMoveMessages500(benchmark::State& state) {
    const Registry registry;
    AddCrowd();
    // The manager may be left from an earlier run, and is then used again.
    if (!FacadeNet::GetManager()) FacadeNet::Init();
    Make<SceneModule>()->Init();
    // Written once, outside the measured part, so that only the receiving counts.
    const std::string frame = WriteMoves();
    Measure(state, [&] { FacadeNet::GetManager()->OnReceiveData(frame); });
    FacadeNet::RemoveAllListener();
}
BENCHMARK(WorldMoveMessages500)->Unit(benchmark::kMicrosecond);

void WorldCrossCellEdge500(benchmark::State& state) {
    const Registry registry;
    AddCrowd();
    const Ptr<GameEntity> middle = MakeEntity<GameEntity>(1);
    const Ptr<AOIScanner> scanner = Make<AOIScanner>();
    scanner->SetGridScanner(middle.Get());
    scanner->SetGridContainer(Entities().GetGridContainer());
    Entities().GetGridContainer()->SetScanner(scanner);
    float side = 1;
    Measure(state, [&] {
        // `side` flips before it is added, so x goes 3, 5, 3 and so on.
        middle->Get<MoveComponent>()->InitMoveData({4 + (side = -side), 0, 0}, {0, 0, 1}, 4);
    });
    // It was not given to AddEntity, so it is released here by hand, before the Registry's
    // destructor empties the graveyard.
    middle->Release();
}
BENCHMARK(WorldCrossCellEdge500)->Unit(benchmark::kMicrosecond);

/// Each time one of them has walked past many others.
void WorldDrawOrder500(benchmark::State& state) {
    const Registry registry;
    AddCrowd();
    const Ptr<SortedEntityList> list = Make<SortedEntityList>();
    Entities().ForEach([&](GameEntity* entity) { list->AddEntity(*entity); });
    float side = 5;
    Measure(state, [&] {
        // The first entity jumps between z -5 and 5. The rows at -4, -2, 0, 2 and 4 lie between,
        // so it passes 125 others each time.
        Entities().GetEntity(kFirstId)->Get<MoveComponent>()->UpdatePositionInfo({0, 0, side = -side});
        list->Sort();
    });
}
BENCHMARK(WorldDrawOrder500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
