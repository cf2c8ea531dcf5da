/*
 * Measures the tick of the effect facade, the short life of one effect, and the setting of an
 * unchanged sorting order. For the first two a Sparks object puts one effect into the pool manager
 * under its path, and clears effects and world when it goes out of scope. The third needs no pool:
 * it adds the entity module, places one monster there and takes both away itself.
 */
#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/World.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {
namespace {

/// A pool of effects with one emitter.
struct Sparks {
    Sparks() {
        PoolManager::Init();
        const Ref<SceneObject> object = SceneObject::New("Spark"), emitter = SceneObject::New("Emitter");
        emitter->GetTransform()->SetParent(object->GetTransform());
        emitter->AddComponent<ParticleSystem>();
        object->AddComponent<EffectFx>()->duration = 100;
        // `path` is declared further down but is set by now: member initialisers run before the
        // constructor's body.
        PoolManager::AddGameObjectPool(path, object);
    }
    ~Sparks() {
        EffectResFacade::Clear();
        World::Clear();
    }
    const std::string path = "Effect/CommonEffect/Spark.prefab";
};

void EffectsTick500(benchmark::State& state) {
    const Sparks sparks;
    for (int i = 0; i < 500; ++i)
        EffectResFacade::CreateEffectSync(sparks.path, true);
    Clock::Advance(1e-9);  // none of them ends
    Measure(state, &EffectResFacade::Tick);
}
BENCHMARK(EffectsTick500)->Unit(benchmark::kMicrosecond);

void EffectCreatedAndReleased(benchmark::State& state) {
    const Sparks sparks;
    Measure(state, [&] {
        // Each pass releases what it has created, so none leaves a live effect to the next.
        EffectResFacade::CreateEffectSync(sparks.path, true)->Release();
        EffectResFacade::Tick();
    });
}
BENCHMARK(EffectCreatedAndReleased)->Unit(benchmark::kMicrosecond);

void DisplayUnchangedSortingOrder(benchmark::State& state) {
    ModuleManager::OfGame().Add<EntityModule>();
    Entities().AddEntity(*MakeEntity<MonsterEntity>(2));
    DisplayComponent* display = Entities().GetEntity(2)->Get<DisplayComponent>();
    Measure(state, [&] {
        // Keeps the compiler from treating the pointer as known and simplifying the call across
        // passes.
        benchmark::DoNotOptimize(display);
        // Only the first pass can change the order; after it 3 meets 3.
        display->setSortingOrder(3);
    });
    Entities().RemoveAllActor();
    Graveyard::Empty();
    ModuleManager::OfGame().Remove<EntityModule>();
}
BENCHMARK(DisplayUnchangedSortingOrder);

}  // namespace
}  // namespace halcyon
