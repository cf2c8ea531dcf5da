#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/entity/ProximityWatch.h"
#include "game/play/entity/Subjects.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/kinds/RoleEntity.h"

namespace halcyon {
namespace {

/// The registry for one benchmark. Nothing is in view without an own player, so no display loads a model.
struct Registry {
    Registry() { ModuleManager::OfGame().AddModule("ActorModule", Make<EntityModule>()); }
    ~Registry() {
        Entities().RemoveAllActor();
        Graveyard::Empty();
        ModuleManager::OfGame().RemoveModule("ActorModule");
    }
};

void EntitiesTick1000(benchmark::State& state) {
    const Registry registry;
    for (int i = 0; i < 1000; ++i) {
        const EntityId id = EntityId(i) + 2;
        const Ptr<GameEntity> entity = i % 2 ? Ptr<GameEntity>(MakeEntity<RoleEntity>(id))
                                             : Ptr<GameEntity>(MakeEntity<MonsterEntity>(id));
        MoveComponent& move = *entity->GetMoveComponent();
        move.InitMoveData({float(i % 40), 0, float(i / 40)}, {0, 0, 1}, 0.01f);
        if (i % 5 < 2) move.MoveToTargetPosition({1000, 0, 1000});
        entity->ChangeState(EntityStateName::IdleState);
        Entities().AddEntity(*entity);
    }
    ProximityWatch watch;
    Measure(state, [&] {
        Clock::Advance(0.016);
        watch.Update({});
        Entities().Tick(0.016f);
    });
}
BENCHMARK(EntitiesTick1000)->Unit(benchmark::kMicrosecond);

struct Observer final : Counted, IMoveObserver {
    void OnMoving() override { benchmark::DoNotOptimize(this); }
};

void EntitiesDispatchMoving(benchmark::State& state) {
    const Registry registry;
    const Ptr<GameEntity> master = MakeEntity<GameEntity>(1);
    const Ptr<MoveSubject> hub = Make<MoveSubject>();
    for (int i = 0; i < 10; ++i)
        hub->AddObserver(*Make<Observer>());
    const GlobalEventListener::Listener listener = [](const Value&) {};
    const int events[] = {GlobalEventDefine::OnEntityMoving, GlobalEventDefine::OnMasterMoving};
    for (const int event : events)
        GlobalEventListener::AddListener(event, listener);
    Measure(state, [&] { hub->dispatchMoving(*master); });
    for (const int event : events)
        GlobalEventListener::RemoveListener(event, listener);
}
BENCHMARK(EntitiesDispatchMoving);

void EntitiesGetComponent(benchmark::State& state) {
    const Registry registry;
    const Ptr<RoleEntity> role = MakeEntity<RoleEntity>(2);
    const std::string lastKey = role->GetComponents().back()->GetName();
    Measure(state, [&] { benchmark::DoNotOptimize(role->GetComponent(lastKey)); });
}
BENCHMARK(EntitiesGetComponent);

void EntitiesMakeAndReleaseRole(benchmark::State& state) {
    const Registry registry;
    Measure(state, [] {
        MakeEntity<RoleEntity>(2)->Release();
        Graveyard::Empty();
    });
}
BENCHMARK(EntitiesMakeAndReleaseRole)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
