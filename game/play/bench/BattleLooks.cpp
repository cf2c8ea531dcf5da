/*
 * Two benchmarks time battle visuals in a steady state: the tick of 1000 homing bullets, and the
 * frame steps of a world with 300 damage numbers. Each builds its scene, advances the clock by a
 * tiny step so that its objects stay alive, measures, and then clears the world, because that
 * state is global and would carry over into the next benchmark.
 */
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/battle/bullets/HomingBullets.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/bench/Registry.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/tests/SampleContent.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

void BulletsTick1000(benchmark::State& state) {
    const Registry registry;
    PoolManager::Init();
    // The pool is registered under the path for "Bolt", the same effect name that the bullets
    // below are given.
    PoolManager::AddGameObjectPool(SkillEffectPath("Bolt"), SceneObject::New("Bolt"));
    Entities().AddEntity(*MakeEntity<MonsterEntity>(2));
    GameEntity* target = Entities().GetEntity(2);
    target->Get<MoveComponent>()->UpdatePositionInfo({5000, 0, 0});
    for (int i = 1; i <= 1000; ++i)
        BulletManager::AddBullet(
            std::uint64_t(i), TrackTargetBullet::New(nullptr, {}, -1, target, "Bolt", 100, {0, 0, float(i)},
                                                     {}, -1, "", Entities().GetMasterId()));
    Clock::Advance(1e-5);  // they move, and none of them ends
    Measure(state, &BulletManager::Tick);

    BulletManager::Clear();
    EffectResFacade::Clear();
    World::Clear();
}
BENCHMARK(BulletsTick1000)->Unit(benchmark::kMicrosecond);

/// The whole frame step of a world that holds nothing else.
void NumbersTick300(benchmark::State& state) {
    test::OpenSampleContent();
    VersionManager::GetInstance()->InitAppBundleMap();
    XResourceLoader::ServeAll();
    const Ref<SceneObject> camera = SceneObject::New("UniqueCamera");
    camera->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
    const Ref<UIRoot> hud = SceneObject::New("Hud", TypeOf<RectTransform>())->AddComponent<UIRoot>();
    hud->GetObject()->AddComponent<Canvas>()->SetCamera(camera->AddComponent<Camera>());
    // The container is the HUD's own transform, so the check below looks for "normal" directly
    // under it.
    hud->m_FloatDigitContainer = hud->GetTransform();

    // The fourth argument repeats after 100 values, so three numbers share each of them.
    for (std::uint64_t i = 0; i < 300; ++i)
        FloatDigitManager::GetInstance()->ShowDamage(1234, {0, 0, 5}, FloatDigitType::Damage, i % 100,
                                                     nullptr, nullptr, 0, 0);
    Clock::Advance(0.02);
    // These steps run before the measurement, so the cost of bringing the numbers up stays out of
    // it.
    for (int i = 0; i < 3; ++i)
        World::RunFrameSteps();
    // Keeps a run without all its numbers from passing as a result. SkipWithError does not leave
    // the function, so the world is still cleared below.
    if (hud->GetTransform()->Find("normal")->GetChildCount() != 300)
        state.SkipWithError("The numbers do not show");
    Clock::Advance(1e-6);  // they move, and none of them ends
    Measure(state, &World::RunFrameSteps);
    World::Clear();
}
BENCHMARK(NumbersTick300)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
