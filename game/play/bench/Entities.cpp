/*
 * Measures the tick of a crowd, the announcement of one move, the search for a component by key,
 * and the making and release of a role. Each benchmark starts with a Registry, so that the entity
 * module is there before the first entity is made and goes after the last. BareRole fills the
 * places of a role's components with plain ones, so the tick and the search meet a list of
 * realistic length without content.
 */
#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/bench/Registry.h"
#include "game/play/entity/Subjects.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/Movement.h"
#include "game/play/parts/ProximityWatch.h"

namespace halcyon {
namespace {

struct Onlooker final : AbstractEntityComponent, IMoveObserver {
    using AbstractEntityComponent::AbstractEntityComponent;
};

/// As many components as a role has, but none that shows anything: those are measured with their content.
class BareRole final : public GameEntity {
public:
    using GameEntity::GameEntity;

private:
    void OnInitComponents() override {
        Add<ActorStateComponent>();
        Add<BuffComponent>();
        using Key = ComponentDefine;
        // Onlooker and ActorLuaComponent have no key of their own, so these are found by name
        // through GetComponent, while Get for the class of that key finds nothing.
        for (const ComponentKey key :
             {Key::DisplayComponent, Key::HeadUIComponent, Key::DialogBubbleComponent})
            AddComponent(key, *Make<Onlooker>(*this));
        for (const ComponentKey key :
             {Key::TitleComponent, Key::ActorSkillComponent, Key::ActorInteractableComponent,
              Key::RideComponent, Key::MountComponent, Key::AudioComponent, Key::EmotionComponent})
            AddComponent(key, *Make<ActorLuaComponent>(*this));
    }
};

void EntitiesTick1000(benchmark::State& state) {
    const Registry registry;
    for (int i = 0; i < 1000; ++i) {
        const EntityId id = EntityId(i) + 2;
        const Ptr<GameEntity> entity = MakeEntity<BareRole>(id);
        MoveComponent& move = *entity->Get<MoveComponent>();
        // They fill a grid 40 wide and 25 deep, one unit apart: i = 85 stands at x 5, z 2.
        move.InitMoveData({float(i % 40), 0, float(i / 40)}, {0, 0, 1}, 0.01f);
        // Two in five, 400 of the 1000, get a target far outside the grid; the others stay where
        // they are.
        if (i % 5 < 2) move.MoveToTargetPosition({1000, 0, 1000});
        entity->ChangeState(EntityStateName::IdleState);
        Entities().AddEntity(*entity);
    }
    ProximityWatch watch;
    Measure(state, [&] {
        // The clock and the entities advance by the same step, one frame of 16 ms.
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
    // Kept in a variable because the removal below has to name the same listener that was added.
    const GlobalEventListener::Listener listener = [](const Value&) {};
    const int events[] = {GlobalEventDefine::OnEntityMoving, GlobalEventDefine::OnMasterMoving};
    for (const int event : events)
        GlobalEventListener::AddListener(event, listener);
    Measure(state, [&] { Announce(*hub, *master, Movement::Step); });
    for (const int event : events)
        GlobalEventListener::RemoveListener(event, listener);
}
BENCHMARK(EntitiesDispatchMoving);

void EntitiesGetComponent(benchmark::State& state) {
    // Declared first and so destroyed last: the role loses its holder before that, which buries
    // it, and the Registry's destructor then empties the graveyard.
    const Registry registry;
    const Ptr<BareRole> role = MakeEntity<BareRole>(2);
    // The search walks the components in the order of their adding, so the last key is the longest
    // way to a hit.
    const std::string lastKey = role->GetComponents().back()->GetName();
    Measure(state, [&] { benchmark::DoNotOptimize(role->GetComponent(lastKey)); });
}
BENCHMARK(EntitiesGetComponent);

void EntitiesMakeAndReleaseRole(benchmark::State& state) {
    const Registry registry;
    Measure(state, [] {
        MakeEntity<BareRole>(2)->Release();
        // The release leaves the role held by its Wake in the graveyard. Without this the dead of
        // all passes would pile up, and freeing them would not be measured.
        Graveyard::Empty();
    });
}
BENCHMARK(EntitiesMakeAndReleaseRole)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
